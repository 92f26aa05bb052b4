namespace Ostrel.Logic.Battle.Engine.Setup;

internal static class Rounding
{
    /// <summary>To the nearest whole number, halves to the even one. Plain casts cut toward zero.</summary>
    public static int ToNearest(float value) => (int)Math.Round((double)value, MidpointRounding.ToEven);

    public static int ToMilliseconds(float seconds) => ToNearest(seconds * 1000);
}
