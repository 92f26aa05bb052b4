namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>The status auras over one side. Fields are laid on the lane, then a sweep from left to right tells at every
/// position which statuses some field gives there.</summary>
public sealed class AuraEvaluator
{
    private static readonly int StatusCount = Enum.GetValues<UnitStatuses>().Length;

    /// <summary>Where a field begins (1) or ends (-1).</summary>
    private readonly record struct AuraFieldMark(float Position, int Change, UnitStatuses Status);

    private readonly List<AuraFieldMark> marks = [];
    private readonly int[] fieldsHere = new int[StatusCount];
    private int next;

    public void Reset()
    {
        marks.Clear();
        Array.Clear(fieldsHere);
        next = 0;
    }

    public void AddAuraField(UnitStatuses status, float left, float right)
    {
        marks.Add(new AuraFieldMark(left, 1, status));
        marks.Add(new AuraFieldMark(right, -1, status));
    }

    /// <summary>Call once all fields are laid.</summary>
    public void Preprocess() => marks.Sort(static (a, b) => a.Position.CompareTo(b.Position));

    /// <summary>Moves on to the position. A field covers its right end but not its left one.</summary>
    public void MoveTo(float position)
    {
        for (; next < marks.Count && position > marks[next].Position; next++)
            fieldsHere[(int)marks[next].Status] += marks[next].Change;
    }

    public bool Gives(UnitStatuses status) => fieldsHere[(int)status] > 0;
}
