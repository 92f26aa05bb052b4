using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Privacy;

/// <summary>Which view asks for which consents.</summary>
public sealed class ConsentConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "consent";

    public List<ConsentTypeViewConfiguration> ConsentTypeViewConfigurations { get; set; } = [];
}

public sealed class ConsentTypeViewConfiguration
{
    public ConsentType ConsentType { get; set; }

    /// <summary>Empty where nobody is to be asked.</summary>
    public string ConsentViewTypeName { get; set; } = "";

    /// <summary>As soon as the services start.</summary>
    public bool AskForConsentAutomatically { get; set; }
}
