using System.Collections.Concurrent;
using System.Reflection;

namespace Ostrel.Logic.Protocol;

/// <summary>Names the server method that a request record calls, and how the queue treats it.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ServerMethodAttribute(string name) : Attribute
{
    private static readonly ConcurrentDictionary<Type, ServerMethodAttribute> Known = new();

    public string Name { get; } = name;

    /// <summary>A refusal goes to the caller instead of to the player.</summary>
    public bool Silent { get; init; }

    /// <summary>The reply grants or buys something: a new world version announced with it waits for the next request.</summary>
    public bool DelaysWorldChange { get; init; }

    /// <summary>The request carries a password or token: it is never kept on the device.</summary>
    public bool Secret { get; init; }

    public static ServerMethodAttribute Of(Type request) =>
        Known.GetOrAdd(request, static type => type.GetCustomAttribute<ServerMethodAttribute>(inherit: false)
            ?? throw new InvalidOperationException($"{type.Name} names no server method"));
}
