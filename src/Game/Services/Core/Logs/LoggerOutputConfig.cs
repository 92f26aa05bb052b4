using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Logs;

[Flags]
public enum Severity
{
    None = 0,
    Info = 1,
    Warning = 2,
    Error = 4,
    All = 7,
}

/// <summary>What is written of one place: a namespace, a type, or a method of it.</summary>
public sealed class CategoryConfig
{
    /// <summary>"Ostrel.Game.Services.Core.Assets", for example.</summary>
    public string Category { get; set; } = "";

    public Severity LogTypeFilter { get; set; } = Severity.All;

    public int MinimumPriority { get; set; }
}

/// <summary>One output and what reaches it.</summary>
public sealed class LoggerOutputConfig : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "LoggerOutputConfig";

    /// <summary>A name of <see cref="LoggerOutputs"/>.</summary>
    public string OutputType { get; set; } = nameof(EngineLogOutput);

    public Severity TypeFilter { get; set; } = Severity.All;

    /// <summary>Finds out who reports; without that no rule applies.</summary>
    public bool AutogenerateCategories { get; set; } = true;

    public List<CategoryConfig> Categories { get; set; } = [];
}
