using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui;

/// <summary>Small questions that many screens ask.</summary>
public static class UiHelper
{
    /// <summary>Seconds for which a button says that it has copied something.</summary>
    private const float CopiedTime = 1.5f;

    /// <summary>Puts a text where other programs can paste it, and says so on the button.</summary>
    public static void Copy(string text, CButton button)
    {
        button.Stage.Controls.Copy(text);
        Root.Instance.Sound.PlaySfx("Stamp");
        var label = button.Object.InChildren<Label>()!;
        label.Text = Root.Instance.Text.GetText("STR_COPIED");
        button.After(CopiedTime, () => label.Text = Root.Instance.Text.GetText("STR_COPY"));
    }

    public static Sprite? GetUnitClassIcon(IReadOnlyList<Sprite> icons, string unitClass) =>
        unitClass.Length == 0 ? null : icons.FirstOrDefault(icon => icon.Name == "icon_" + unitClass);

    /// <summary>The small picture of a chest of that type.</summary>
    public static Sprite? GetChestIcon(string? chestType) => Root.Instance.UiManager.Resources.GetSprite("chests", $"battlechest_{chestType}");

    /// <summary>The large one, if the type has one.</summary>
    public static Sprite? GetChestPicture(string chestType) => Root.Instance.Res.Load<Sprite>($"Sprites/Chests/Large/battlechest_{chestType}") ?? GetChestIcon(chestType);

    public static string GetUnitClassName(string unitClass) => Root.Instance.Text.GetText($"STR_{unitClass.ToUpperInvariant()}");

    /// <summary>Tells what opens a part of the game: a stage, by its number on the map, or a level.</summary>
    public static string GetUnlockText(Requirement unlockedBy, string stageTextId) => unlockedBy.Missions is [var mission, ..]
        ? Root.Instance.Text.GetText(stageTextId, "mission", $"{Root.User.Campaign.GetMainMissionAbsoluteOrder(mission) + 1}")
        : Root.Instance.Text.GetText("STR_UNLOCK_AT_LEVEL", "level", $"{unlockedBy.Level}");

    /// <summary>Which mission of the map brings the card; null when none does.</summary>
    public static string? GetHeroMissionUnlockTxt(UnitDefinition unit)
    {
        if (!Root.Instance.Experimentation.Passes(Experimentation.LandingScreen)) return null;
        var order = Root.User.Campaign.GetMainMissionAbsoluteOrder(unit.UnlockedInGame ?? "");
        return order < 0 ? null : Root.Instance.Text.GetText("STR_HERO_UNLOCKS", "value", $"{order + 1}");
    }

    public static bool IsShopFreeItemReady() => ShopFreeItemsReadyCount() > 0;

    /// <summary>How many of the shop's free items can be taken now.</summary>
    public static int ShopFreeItemsReadyCount()
    {
        var locks = Root.User.TimedLocks;
        return FreeItem.All.Count(item => item.IsReady(locks, SystemTime.Clock.GetUtcNow()));
    }

    /// <summary>What an avatar wears that has chosen nothing: slot to item.</summary>
    public static Dictionary<string, string> GetDefaultCustoms(string bodyId, bool enemy) => (bodyId, enemy) switch
    {
        ("OstrelMale", true) => new() { ["tshirt"] = "enemy_tshirt", ["shorts"] = "green_shorts", ["hair"] = "enemy_hair", ["beard"] = "enemy_beard" },
        ("OstrelMale", false) => new() { ["tshirt"] = "blue_tshirt", ["shorts"] = "green_shorts", ["hair"] = "player_hair" },
        ("OstrelFemale", _) => new() { ["f_hair"] = "f_player_hair", ["f_tshirt"] = "f_player_tshirt", ["f_skirt"] = "f_player_skirt" },
        _ => [],
    };
}
