/*
 * Passes social network events on to the reports once the player's consent status is known. Until
 * then LogEvent queues what it gets, while LogPurchase drops it with a warning. Follow, called by
 * Initialize and at each change of consent, makes the switch once: it sets the flag, empties the
 * queue in order, then raises SdkInitialized.
 */
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Services.Partners;

/// <summary>A desktop has no social network: the reports note what one would be told. It listens once the player has said whether he may be counted.</summary>
public sealed class FacebookService(IConsentService consent, IFirebaseService reports) : ICoreService, IFacebookService
{
    private readonly Queue<(string Name, float? Value, IReadOnlyDictionary<string, object?>? Parameters)> eventsQueue = [];

    public event Action? SdkInitialized;

    public bool IsSdkInitialized { get; private set; }

    public Task Initialize(CancellationToken cancel)
    {
        // Listening comes before the first look, because the answer may be known already or come
        // later.
        consent.ConsentChanged += Follow;
        Follow(ConsentType.Legal);
        return Task.CompletedTask;
    }

    public void Deinitialize() => consent.ConsentChanged -= Follow;

    public void LogEvent(string logEvent, float? valueToSum = null, IReadOnlyDictionary<string, object?>? parameters = null)
    {
        // The parameters are copied for the queue, so the caller may change his dictionary
        // meanwhile.
        if (IsSdkInitialized) Tell(logEvent, valueToSum, parameters);
        else eventsQueue.Enqueue((logEvent, valueToSum, parameters is null ? null : new Dictionary<string, object?>(parameters)));
    }

    public void LogPurchase(float amount, string currency)
    {
        if (IsSdkInitialized) Tell("purchase", amount, new Dictionary<string, object?> { ["currency"] = currency });
        else Log.Warning("Facebook is not Initialized, check if method is not invoked too fast and if configuration is correct.");
    }

    private void Follow(ConsentType type)
    {
        // Any status but Unknown starts the service.
        if (IsSdkInitialized || type != ConsentType.Legal || consent.GetConsentStatus(ConsentServices.Reports) == ConsentStatus.Unknown) return;
        // Set before the queue is emptied, so that a nested call to Follow returns at once.
        IsSdkInitialized = true;
        while (eventsQueue.TryDequeue(out var waiting)) Tell(waiting.Name, waiting.Value, waiting.Parameters);
        SdkInitialized?.Invoke();
    }

    /// <summary>
    /// Name and value go into a copy and replace parameters with those keys; a missing value is
    /// passed as null.
    /// </summary>
    private void Tell(string name, float? value, IReadOnlyDictionary<string, object?>? parameters) =>
        reports.LogEvent("social_network", new Dictionary<string, object?>(parameters ?? new Dictionary<string, object?>()) { ["name"] = name, ["value"] = value });
}
