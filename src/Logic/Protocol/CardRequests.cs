using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

[ServerMethod("level_up_unit")]
public sealed record LevelUpUnitRequest(string UnitId) : ActionRequest<LevelUpUnitResponse>;

public sealed record LevelUpUnitResponse : ActionResponse
{
    public int XpGained { get; set; }
}

/// <summary>Opens a chest whose time has run out, or at once for a price.</summary>
[ServerMethod("open_chest", DelaysWorldChange = true)]
public sealed record OpenChestRequest(int SlotId, bool Pay) : ActionRequest<OpenChestResponse>
{
    protected override OpenChestResponse Parse(JsonElement detail) => base.Parse(detail) with { SlotId = SlotId };
}

public sealed record OpenChestResponse : ActionResponse
{
    [JsonPropertyName("content")]
    public Reward Reward { get; set; } = new();

    [JsonIgnore]
    public int SlotId { get; set; }
}

[ServerMethod("start_unlocking_chest")]
public sealed record StartUnlockingChestRequest(int SlotId) : ActionRequest<StartUnlockingChestResponse>
{
    protected override StartUnlockingChestResponse Parse(JsonElement detail) => base.Parse(detail) with { SlotId = SlotId };
}

public sealed record StartUnlockingChestResponse : ActionResponse
{
    [JsonIgnore]
    public int SlotId { get; set; }
}

/// <summary>After a watched video: shortens the time of a chest that is being unlocked.</summary>
[ServerMethod("speedup_unlocking_chest")]
public sealed record SpeedUpUnlockingChestRequest(int SlotId) : ActionRequest<EmptyResponse>;
