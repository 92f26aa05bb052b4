/*
 * Turns the configured entries into views, asks the player through them and keeps the answers.
 * Initialize fills configuredViews and supportedTypes and starts the automatic questions; before
 * it has run, AskForConsentAsync refuses any type but None. AskForConsentAsync shows the matching
 * views one after another, and both it and OpenConsentManagementAsync hand the answers to Apply,
 * which stores them and raises the events. The status of the advertising identifier is not stored
 * here but read from advertisingId.
 */
using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Privacy;

/// <inheritdoc cref="IConsentService"/>
/// <param name="config">Names the views.</param>
/// <param name="views">The views by name.</param>
/// <param name="advertisingId">Knows about the advertising identifier.</param>
public sealed class ConsentService(Config config, IReadOnlyDictionary<string, Func<IConsentView>> views, IAdvertisingIdService advertisingId) : ICoreService, IConsentService
{
    /// <summary>Legal consents come first.</summary>
    private static readonly ConsentType[] Types = [ConsentType.Legal, ConsentType.AdvertisingIdentifier];

    /// <summary>
    /// By service identifier. A later answer for the same service replaces the earlier one and
    /// keeps its position.
    /// </summary>
    private readonly OrderedDictionary<string, Consent> consents = [];
    private readonly List<ConfiguredView> configuredViews = [];
    private List<ConsentTypeViewConfiguration> configurations = [];
    /// <summary>
    /// The types for which Initialize found a view; a type whose view name is unknown stays out.
    /// </summary>
    private ConsentType supportedTypes;
    private ConsentType askedTypes;

    public event Action<ConsentType>? ConsentChanged;

    public event Action<ConsentType, string?, ConsentStatus>? ConsentStatusChanged;

    public event Action<string>? AskForConsentFailed;

    public Task Initialize(CancellationToken cancel)
    {
        if (config.Tree.FindTree(ConsentConfigNode.ConfigKey) is null)
        {
            Log.Error($"'{nameof(ConsentConfigNode)}' is not set up. This is required for {nameof(ConsentService)} to work.");
            return Task.CompletedTask;
        }

        configurations = config.GetConfigNode<ConsentConfigNode>().ConsentTypeViewConfigurations;
        // One view may serve several types: entries for Legal (1) and AdvertisingIdentifier (2)
        // that name the same view become one view with types 3, shown once instead of twice.
        foreach (var group in configurations.Where(static entry => entry.ConsentViewTypeName.Length > 0).GroupBy(static entry => entry.ConsentViewTypeName))
        {
            var types = Union(group);
            if (views.FindIncludingFormerNames(group.Key) is not { } create)
            {
                Log.Error($"{nameof(ConsentService)} consent view type '{group.Key}' not found. Check '{nameof(ConsentConfigNode)}'.");
                continue;
            }

            configuredViews.Add(new ConfiguredView(group.Key, create, types));
            supportedTypes |= types;
        }

        configuredViews.Sort(static (one, other) => one.Turn.CompareTo(other.Turn));
        // The mask drops types whose view was not found; with one of them left in,
        // AskForConsentAsync would refuse the whole question. Without automatic entries None is
        // asked, which shows nothing and succeeds. Not awaited, so the start does not wait for the
        // player.
        Exceptions.Watch(AskForConsentAsync(Union(configurations.Where(static entry => entry is { AskForConsentAutomatically: true, ConsentViewTypeName.Length: > 0 })) & supportedTypes));
        return Task.CompletedTask;
    }

    /// <summary>What the player has answered stays known.</summary>
    public void Deinitialize()
    {
        // Initialize only adds to this list, so without clearing it a second start would show each
        // view twice.
        configuredViews.Clear();
        supportedTypes = askedTypes = ConsentType.None;
    }

    /// <summary>
    /// Legal gives a copy of the stored answers, so later changes do not reach the caller. The
    /// advertising identifier gives a single consent from the cached status, without asking the
    /// device, or Unavailable if its entry names no view.
    /// </summary>
    public IReadOnlyCollection<Consent> GetConsents(ConsentType consentType)
    {
        switch (consentType)
        {
            case ConsentType.Legal:
                return [.. consents.Values];
            case ConsentType.AdvertisingIdentifier:
                var nobodyAsks = configurations.Exists(static entry => entry is { ConsentType: ConsentType.AdvertisingIdentifier, ConsentViewTypeName: "" });
                return [new Consent(consentType, null, nobodyAsks ? ConsentStatus.Unavailable : advertisingId.GetCachedConsentStatus())];
            default:
                Log.Warning($"{nameof(ConsentService)} {nameof(GetConsents)} invalid '{nameof(consentType)}'. {nameof(GetConsents)} method does not support '{nameof(consentType)}' parameter in form of bitmask.");
                return [];
        }
    }

    public ConsentStatus GetConsentStatus(string serviceId) => consents.TryGetValue(serviceId, out var consent) ? consent.Status : ConsentStatus.Unknown;

    /// <summary>
    /// None is ruled out first because HasFlag(None) is true for any value. With only Legal asked,
    /// a question about both is false: 1 &amp; 3 is not 3.
    /// </summary>
    public bool DidAskForConsent(ConsentType consentType) => consentType != ConsentType.None && askedTypes.HasFlag(consentType & ConsentType.All);

    public async Task<ConsentViewResult> AskForConsentAsync(ConsentType consentType)
    {
        // One unsupported type refuses the question before any view is shown: with 1 supported and
        // 3 wanted, 3 & ~1 leaves 2 as missing.
        if ((consentType & ~supportedTypes) is not ConsentType.None and var missing)
        {
            Log.Error($"{nameof(ConsentService)} {nameof(AskForConsentAsync)} unable to ask for consent of type '{missing}'. "
                + $"Supported consent types are '{supportedTypes}'. Configure consent views for missing types in '{nameof(ConsentConfigNode)}'.");
            return Fail("Unable to ask for consent. Unsupported consent type.");
        }

        var (gathered, errors) = (new List<Consent>(), new Dictionary<ConsentType, string>());
        // A view is shown if it shares even one type with the question. The copy is needed because
        // Deinitialize may clear the list during an await, which would break the enumeration.
        foreach (var configured in configuredViews.Where(view => (view.Types & consentType) != ConsentType.None).ToArray())
        {
            var view = configured.Create();
            if ((configured.Types & ~view.SupportedConsentTypes) is not ConsentType.None and var unsupported)
            {
                Log.Error($"{nameof(ConsentService)} {nameof(AskForConsentAsync)} '{configured.Name}' does not support consent types '{unsupported}'. "
                    + $"Asking for consent type '{consentType}' failed. Fix configuration in '{nameof(ConsentConfigNode)}'.");
                return Fail("Configuration error. Invalid consent type for view.");
            }

            // Set before the view is shown, so DidAskForConsent is already true while the player
            // decides, and stays true if the view fails.
            askedTypes |= view.SupportedConsentTypes;
            var result = await view.Show();
            Log.Info(() => $"{nameof(ConsentService)} {nameof(AskForConsentAsync)} for type {configured.Types} using view {configured.Name}. Result is {Describe(result)}");
            // A failed view does not stop those after it; the result then carries both the
            // gathered consents and the errors by type.
            if (result.Succeeded)
            {
                gathered.AddRange(result.Consents ?? []);
            }
            else
            {
                AskForConsentFailed?.Invoke(result.Error!);
                errors[configured.Types] = result.Error!;
            }
        }

        // Applied once after the last view, so listeners hear nothing in between and the device is
        // asked at most once per question.
        Apply(gathered);
        return errors.Count == 0 ? new ConsentViewResult(gathered) : new ConsentViewResult(gathered, "Error while showing consents in at least one consent view.", errors);
    }

    public async Task<ConsentViewResult> OpenConsentManagementAsync()
    {
        // Only a view for Legal alone matches; one that also covers the advertising identifier
        // does not.
        if (configuredViews.Find(static view => view.Types == ConsentType.Legal) is not { } configured)
            return ConsentViewResult.Failed("Unable to open consent management: legal consent view is not configured.");
        var result = await configured.Create().ShowLegalConsentManagement();
        if (result.Succeeded) Apply(result.Consents ?? []);
        return result;
    }

    private static ConsentType Union(IEnumerable<ConsentTypeViewConfiguration> entries) => entries.Aggregate(ConsentType.None, static (all, entry) => all | entry.ConsentType);

    private static string Describe(ConsentViewResult result) => result.Succeeded
        ? string.Concat((result.Consents ?? []).Select(static consent => $"\n{consent.Type} : {consent.ServiceIdentifier} : {consent.Status}"))
        : $"an error: '{result.Error}'.";

    private ConsentViewResult Fail(string error)
    {
        AskForConsentFailed?.Invoke(error);
        return ConsentViewResult.Failed(error);
    }

    /// <summary>
    /// Stores and announces each consent in turn, then announces each type once: three legal
    /// answers raise ConsentStatusChanged three times and ConsentChanged once. A consent without a
    /// service identifier, such as that of the advertising identifier, is announced but not stored.
    /// </summary>
    private void Apply(IReadOnlyList<Consent> given)
    {
        foreach (var consent in given)
        {
            if (!string.IsNullOrEmpty(consent.ServiceIdentifier)) consents[consent.ServiceIdentifier] = consent;
            ConsentStatusChanged?.Invoke(consent.Type, consent.ServiceIdentifier, consent.Status);
        }

        // Asked at once, so that whoever refuses and agrees again is somebody new.
        if (given.Any(static consent => consent.Type == ConsentType.Legal)) Exceptions.Watch(advertisingId.GetAdvertisingIdInfoAsync());
        // Comes after the loop so that a listener calling GetConsents finds all the new answers,
        // not just the first.
        foreach (var type in given.Select(static consent => consent.Type).Distinct()) ConsentChanged?.Invoke(type);
    }

    private sealed record ConfiguredView(string Name, Func<IConsentView> Create, ConsentType Types)
    {
        /// <summary>
        /// The place in Types of the first type the view covers: 0 for Legal, alone or combined, 1
        /// for the advertising identifier alone. A view without either goes last.
        /// </summary>
        public int Turn => Array.FindIndex(ConsentService.Types, type => Types.HasFlag(type)) is >= 0 and var turn ? turn : int.MaxValue;
    }
}
