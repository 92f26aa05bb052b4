/*
 * Keeps in one place the strings by which code asks for a figure's points and animation triggers.
 * FigurePoints looks for a point as a child or rig point of that very name, so a changed value
 * must be changed in the drawings as well. Capitals differ between the names and have to be kept.
 */
namespace Ostrel.Game.Battle.Figures;

/// <summary>Names that figures, clips and effects have in common.</summary>
public static class Defs
{
    /// <summary>The missions for which fewer figures are kept ready.</summary>
    public static IReadOnlyList<string> LessUnitsMissionIds { get; } = [Globals.LessonMissionId];

    /// <summary>Points of a figure.</summary>
    public static class Poi
    {
        public const string Attack = "attack";
        /// <summary>
        /// FigurePoints.FindPair builds this name by putting "End" after "attack"; in numbered
        /// pairs the number comes last, as in "attack[0]" and "attackEnd[0]".
        /// </summary>
        public const string AttackEnd = "attackEnd";
        public const string Pivot = "pivot";
        public const string Impact = "impact";
        public const string Center = "center";
        public const string UiCenter = "uiCenter";
        public const string UiPivot = "uiPivot";
        public const string TopCenter = "topCenter";
        public const string BottomCenter = "bottomCenter";
        public const string StatusIcon = "statusIcon";
        public const string SfxVisual = "SfxVisual";
        public const string Bar = "bar";
        public const string Head = "head";
        public const string Icon = "icon";
        public const string Ability = "ability";
        public const string Speech = "speech";
        public const string Trail = "Trail";
        public const string TrailEnd = "TrailEnd";
    }

    public static class Triggers
    {
        public const string Attack = "Attack";
        public const string Idle = "Idle";
        public const string Move = "Move";
        public const string Daze = "Daze";
        /// <summary>
        /// SideRing stops drawing its mark while this is the figure's trigger.
        /// </summary>
        public const string Die = "Die";
        public const string Summon = "Summon";
        public const string Cast = "Cast";
        public const string Win = "Win";
    }
}
