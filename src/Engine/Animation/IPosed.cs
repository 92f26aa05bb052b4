namespace Ostrel.Engine.Animation;

/// <summary>What an animator moves: a fixed row of numbers, one for each channel of each part.</summary>
internal interface IPosed
{
    /// <summary>The values when nothing moves.</summary>
    ReadOnlySpan<float> Rest { get; }

    /// <summary>Whether one movement flows into the next.</summary>
    bool Blends => false;

    /// <summary>Which of the values each track of a clip moves; found out once for all figures of one drawing.</summary>
    Dictionary<AnimationClip, int[]> Slots { get; }

    /// <summary>The clip that stands for another one here.</summary>
    string ClipFor(string name) => name;

    /// <summary>The number of a channel: "rot", "x", "y", "sx", "sy", "a", "r", "g", "b"; -1 when there is no such part or channel.</summary>
    int Find(string part, string channel);

    void Pose(ReadOnlySpan<float> values);
}
