namespace Ostrel.Frame.Ui;

/// <summary>
/// Objects that lessons, tests and other screens find by name. A screen that bears them adds its template to the test that
/// looks them up.
/// </summary>
public static class ObjectNames
{
    public static class MainFrame
    {
        /// <summary>The buttons below stand right under it.</summary>
        public const string Buttons = "Buttons";
        public const string Battle = "Battle";
        public const string Cards = "Cards";
        public const string Clans = "Clans";
        public const string Landing = "Landing";
        public const string LiveOpsEvents = "LiveOpsEvents";
        public const string Options = "Options";
        public const string Profile = "Profile";
        public const string Shop = "Shop";
        public const string YVArena = "YVArena";
        public const string BtnHudXpIcon = "BtnHudXpIcon";
        public const string BtnNewQuests = "BtnNewQuests";
        public const string ReturnButton = "returnButton";
    }

    /// <summary>What opens in the main frame, by the name of its template.</summary>
    public static class Sections
    {
        public const string Home = "LandingContent";

        /// <summary>The map, with and without a home screen before it.</summary>
        public const string Map = "PveContentLanding";
        public const string OnlyMap = "PveContent";
        public const string Cards = "CardsContent";
        public const string Shop = "ShopContent";
        public const string Arena = "YVArenaContent";
        public const string Clans = "ClansContent";
        public const string Options = "OptionsContent";
    }

    /// <summary>The home screen, the profile and the arena.</summary>
    public static class Home
    {
        /// <summary>The chapter's number or the event's id follows.</summary>
        public const string BtnLanding = "BtnLanding_";
        public const string BtnLandingFirst = "BtnLanding_1";
        public const string BackToLanding = "BackToLanding";
        public const string BtnCustomize = "BtnCustomize";
        public const string ArenaContainer = "ArenaContainer";
        public const string FightButton = "FightButton";

        /// <summary>What a quest asks for, on its board.</summary>
        public const string QuestNote = "note";
    }

    public static class Battle
    {
        /// <summary>0 to 3 follows; each has a child <see cref="Center"/>.</summary>
        public const string BtnUnit = "BtnUnit_";

        /// <summary>The name of the card's picture follows.</summary>
        public const string BtnSkill = "BtnSkill_";
        public const string Center = "Center";
        public const string NewEnergyBar = "NewEnergyBar";
        public const string EnergyBarPointer = "EnergyBarPointer";
        public const string LblEnergy = "LblEnergy";

        /// <summary>The drop on a card.</summary>
        public const string Cost = "pnlCost";
    }

    public static class Versus
    {
        /// <summary>What the window reports when both teams stand.</summary>
        public const string Ready = "PrebattleAnimFinished";

        public const string ButtonPanel = "ButtonPanel";
        public const string BattleButton = "BattleButton";
        public const string BtnBack = "BtnBack";
        public const string ElectricityContainer = "ElectricityContainer";
        public const string BtnTeamManagement = "BtnTeamManagement";

        /// <summary>The unit's id follows, as for the next one.</summary>
        public const string BtnUnit = "Btn_";
    }

    /// <summary>What leads out of a battle's result and its rewards.</summary>
    public static class Rewards
    {
        public const string ChestButton = "ChestButton";
        public const string TakeAllButton = "TakeAllButton";
        public const string NextButton = "NextButton";
        public const string BtnContinue = "BtnContinue";
    }

    public static class Cards
    {
        /// <summary>The card's id follows. It stands right under the window's "Panel".</summary>
        public const string BtnUpgrade = "BtnUpgrade_";

        /// <summary>The amount that a reward writes on a card. It stands right under the card's first child.</summary>
        public const string PlusCount = "PlusCount";
    }

    public static class Shop
    {
        public const string FreeCategory = "FreeCategory";
        public const string ChestShopCategory = "ChestShopCategory";
        public const string GemsShopCategory = "GemsShopCategory";
        public const string CoinsShopCategory = "CoinsShopCategory";
        public const string OffersShopCategory = "OffersShopCategory";

        /// <summary>The name of the deal's layout follows.</summary>
        public const string PackCategory = "PackCategory_";

        /// <summary>The card that costs nothing today. Other free things bear their own ids.</summary>
        public const string FreeOfferCard = "FreeOfferCard";

        /// <summary>The unit's id follows.</summary>
        public const string OfferCard = "OfferCard_";

        /// <summary>On every ware; its id follows.</summary>
        public const string BtnBuy = "ShopItem_";
    }

    public static class Map
    {
        /// <summary>The mission's id follows.</summary>
        public const string Mission = "Slot_";
        public const string FinishButton = "MapFinishButtonUlme(Clone)";
    }

    /// <summary>Buttons that no lesson ever locks.</summary>
    public static class Windows
    {
        public const string BtnMessageOk = "BtnMessageOk";
        public const string BtnAgree = "BtnAgree";
    }
}
