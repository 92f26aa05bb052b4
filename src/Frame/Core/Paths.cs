/*
 * Names the places of prefabs and sprites as constants, which callers load as they stand or extend
 * with the name of a thing. PostBootSequence, for one, adds "LandingContent" to
 * MainFrameContentsDir.
 */
namespace Ostrel.Frame.Core;

/// <summary>Where in the game's content things lie that are found by name. Folders end with a slash.</summary>
public static class Paths
{
    public const string WindowDir = "Prefabs/Ui/Windows/";
    public const string UiSceneDir = "Prefabs/Ui/UiScene/";
    public const string MainFrameContentsDir = "Prefabs/Ui/Components/Menu/MainFrame/";
    /// <summary>
    /// Gives "Prefabs/Ui/Components/Menu/MainFrame/MainFrame": the folder's closing slash parts the
    /// two names, and without it they would run together.
    /// </summary>
    public const string MainFrameTemplate = MainFrameContentsDir + "MainFrame";
    public const string CardTemplate = MainFrameContentsDir + "Components/Card";
    public const string ArenaCardTemplate = MainFrameContentsDir + "Components/ArenaCard";
    public const string CardInventorySlotTemplate = MainFrameContentsDir + "Components/CardInventorySlot";
    public const string ChestRewardInfoTemplate = "Prefabs/Ui/Components/Menu/ChestRewardInfo";
    public const string ArenaImageDir = "Prefabs/Ui/Leagues/";
    /// <summary>
    /// A folder despite its name, as the slash shows; the same goes for EventInfo and for the
    /// constants below that end in Path and hold a closing slash.
    /// </summary>
    public const string ShopOffers = "Prefabs/ShopOffers/";
    public const string EventInfo = "Prefabs/Events/";
    public const string MapLeaguesDir = "Prefabs/Map/Leagues/";
    public const string SndDir = "Prefabs/Snd/";

    public const string UnitPrototypeDir = "Prefabs/Battle/Units/Prototypes/";
    public const string CharacterPrototypeDir = "Prefabs/Battle/Characters/Prototypes/";
    public const string ConsSkillPrototypeDir = "Prefabs/Battle/ConSkills/Prototypes/";
    public const string EffectDir = "Prefabs/Battle/Effects/";
    /// <summary>
    /// Built on EffectDir and so moves with it; now it is "Prefabs/Battle/Effects/StatusFX/".
    /// </summary>
    public const string StatusEffectDir = EffectDir + "StatusFX/";
    public const string EnvDir = "Prefabs/Battle/Env/Env_prefabs/";
    /// <summary>
    /// One prefab and not a folder: it has no closing slash, so nothing is to be appended.
    /// </summary>
    public const string DropItemPath = "Prefabs/Battle/DropItem";

    public const string EnvVisualDir = "Sprites/Battle/Bg/";
    public const string CardPortraitSpriteDir = "Sprites/CardPortraits/";
    public const string UnitSkillsSpriteDir = "Sprites/UnitSkills/";
    public const string ProfileSpriteDir = "Sprites/Profiles/";
    public const string ItemSpriteDir = "Sprites/Items/";
    public const string IconSpriteDir = "Sprites/Icons/";
    public const string PerkIconsPath = "Sprites/Perks/";
    public const string CustomisationIconSpriteDir = "Sprites/CustomisationIcons/";
    public const string EpisodeIntroDir = "Sprites/EpisodeIntro/";
    public const string ClanFlagsPath = "Sprites/ClanFlags/";
    public const string LanguageFlagsPath = "Sprites/LangFlags/";
}
