/*
 * Names the start and the end of a window's opening and closing as compile-time strings, usable in
 * case labels.
 */
namespace Ostrel.Frame.Ui;

public static class UiDefs
{
    /// <summary>The moments of a window's movement.</summary>
    public static class Triggers
    {
        public const string Open = "Open";
        public const string Close = "Close";
        public const string OpenFinished = "OpenFinished";
        public const string CloseFinished = "CloseFinished";
    }
}
