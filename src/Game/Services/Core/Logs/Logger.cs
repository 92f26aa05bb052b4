using System.Diagnostics;
using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Logs;

/// <summary>Sends messages to its outputs, each of which takes what its rules allow. Any thread may report.</summary>
public sealed class Logger
{
    private static readonly Output BuiltIn = new(new LoggerOutputConfig { AutogenerateCategories = false }, new EngineLogOutput());

    private volatile Output[] outputs = [BuiltIn];

    /// <summary>A game that begins anew brings its configuration again.</summary>
    private LoggerOutputConfig? followed;

    /// <summary>Takes the place of the built-in output.</summary>
    public void AddConfig(LoggerOutputConfig config, ILoggerOutput? output = null)
    {
        RemoveConfig(config);
        outputs = [.. outputs.Where(static known => known != BuiltIn), new Output(config, output ?? LoggerOutputs.Create(config.OutputType))];
    }

    public void RemoveConfig(LoggerOutputConfig config)
    {
        outputs = [.. outputs.Where(known => known.Config != config)];
        if (outputs.Length == 0) outputs = [BuiltIn];
    }

    /// <summary>Follows the configuration and the changes that patches make to it.</summary>
    public void Follow(Config config)
    {
        var node = config.GetConfigNode<LoggerOutputConfig>();
        if (followed is not null) RemoveConfig(followed);
        followed = node;
        AddConfig(node);
        node.UpdatedExternally += () =>
        {
            if (node == followed) AddConfig(node);
        };
    }

    public void Log(Severity severity, Func<string> message, int priority)
    {
        string? place = null;
        foreach (var output in outputs)
        {
            if (!output.Config.TypeFilter.HasFlag(severity)) continue;
            if (output is { Rules.Length: > 0, Config.AutogenerateCategories: true }) place ??= FindCaller();
            if (output.Accepts(place, severity, priority)) output.Target.Log(message(), severity);
        }
    }

    /// <summary>"Namespace.Type.Method" of whoever reports.</summary>
    private static string FindCaller()
    {
        foreach (var frame in new StackTrace(skipFrames: 2).GetFrames())
        {
            if (frame.GetMethod() is not { DeclaringType: { } type } method || type == typeof(Services.Log) || type == typeof(Logger)) continue;
            while (type.DeclaringType is { } outer) type = outer;
            return $"{type.FullName?.Split('`')[0]}.{method.Name}";
        }

        return "";
    }

    private sealed class Output(LoggerOutputConfig config, ILoggerOutput target)
    {
        public LoggerOutputConfig Config => config;

        public ILoggerOutput Target => target;

        /// <summary>The most specific first; of two about one place the first counts.</summary>
        public CategoryConfig[] Rules { get; } = [.. config.Categories.OrderByDescending(static rule => rule.Category.Split('.').Length)];

        public bool Accepts(string? place, Severity severity, int priority)
        {
            if (place is null) return true;
            var rule = Array.Find(Rules, rule => place == rule.Category || place.StartsWith(rule.Category + ".", StringComparison.Ordinal));
            return rule is null || rule.LogTypeFilter.HasFlag(severity) && priority >= rule.MinimumPriority;
        }
    }
}
