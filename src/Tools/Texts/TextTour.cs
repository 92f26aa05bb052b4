/*
 * Opens the templates of the user interface one by one, each on a stage of its own, and collects
 * the labels whose text outgrows their room. Each template is looked at first with its own texts
 * in every language asked for, then with the texts that Guests names for its labels.
 * TextSizeChecker does the measuring, and if a file is given it also writes down how many letters
 * fit. Run does this for one language, prints what was found and returns 1 if there was anything;
 * FindTooLong can also be called by itself with several languages.
 */
using System.Text.RegularExpressions;
using Ostrel.Frame.Resources;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Tools.Texts;

/// <summary>Goes through every window, section and widget and looks whether its texts have room.</summary>
public static partial class TextTour
{
    /// <summary>Labels that show a name, a letter or a story only in the game, and the keys of all that may come there. Each must have room.</summary>
    private static readonly ILookup<string, (string Label, string Keys)> Guests = new (string Entry, string Label, string Keys)[]
    {
        ("Components/Cards/Perk", "perkName", "STR_PERK_NAME_"),
        ("Components/Game/Unit", "lblName", "STR_(UNIT|SPELLS)_NAME_.*1$"),
        ("Components/Menu/Landing/EventItem", "titleText", "STR_EVENT_.*_NAME$"),
        ("Components/Menu/Landing/LeagueItem", "titleText", "STR_CHAPTER_NAME_"),
        ("Components/Quests/DailyQuestItem", "lblDesc", "STR_QUEST_TASK_"),
        ("Components/Quests/MainQuestItem", "lblDesc", "STR_QUEST_TASK_"),
        ("Components/Quests/MainQuestItem", "lblName", "STR_QUEST_NAME_"),
        ("Components/Shop/ShopCard", "lblFree", "STR_EARN"),
        ("Components/Shop/ShopCard", "lblName", "STR_(UNIT|SPELLS)_NAME_"),
        ("Components/Tip", "lblHint", "STR_TIP_"),
        ("Tut/Narrator", "text", "STR_TUT_"),
        ("Windows/AchievementsWindow", "lblAbout", "STR_PATCH_.*_ABOUT"),
        ("Windows/CardInfoWindow", "description", "STR_(UNIT|SPELLS)_DESC_"),
        ("Windows/CardInfoWindow", "unitName", "STR_(UNIT|SPELLS)_NAME_"),
        ("Windows/ClanInfoWindow", "DescriptionTxt", "STR_CLAN_ABOUT"),
        ("Windows/ClanPasswordWindow", "infoText", "STR_CLANS_WRONG_PASSWORD"),
        ("Windows/EventIntroductionWindow", "descText", "STR_EVENT_.*_DESC$"),
        ("Windows/EventIntroductionWindow", "nameText", "STR_EVENT_.*_NAME$"),
        ("Windows/EventIntroductionWindow", "timeText", "STR_PRIZE_WAITS"),
        ("Windows/FacebookLoginWindow", "about", "STR_ACCOUNT_ABOUT"),
        ("Windows/HeroEvolutionWindow", "lblTitle", "STR_(UNIT|SPELLS)_NAME_"),
        ("Windows/InboxMessageWindow", "lblMessage", "STR_(ARENA_LEFT|FRIEND_SINCE)"),
        ("Windows/NewHeroLevelUpWindow", "HeroNameTxt", "STR_(UNIT|SPELLS)_NAME_"),
        ("Windows/NewHeroLevelUpWindow", "PerksDescTxt", "STR_PERK_DESC_"),
        ("Windows/NewHeroLevelUpWindow", "PerksTitleTxt", "STR_PERK_NAME_"),
        ("Windows/PromoRewardWindow", "lblMessage", "STR_(LETTER_.*_|GIFT_)"),
        ("Windows/QuestWindow", "lblName", "STR_QUEST_NAME_"),
        ("Windows/QuestWindow", "lblStory", "STR_QUEST_DESC_"),
    }.ToLookup(static guest => "Prefabs/Ui/" + guest.Entry, static guest => (guest.Label, guest.Keys));

    /// <summary>Names what is too long, and writes how much room each label has into the file, if there is one.</summary>
    public static int Run(ContentFolder content, ToolOptions asked)
    {
        // The first word given is the file; without one, nothing is written.
        var found = FindTooLong(content, new GameLog(), [asked.Language("--language")], asked.Given.FirstOrDefault());
        foreach (var text in found) Console.WriteLine(text);
        Console.WriteLine(found.Count == 0 ? "Every text has room." : $"{found.Count} texts are too long.");
        return found.Count == 0 ? 0 : 1;
    }

    /// <param name="content">Has the templates.</param>
    /// <param name="log">Is told what is wrong with them.</param>
    /// <param name="languages">In which they are looked at, one after the other.</param>
    /// <param name="file">Takes the room of each label.</param>
    public static IReadOnlyList<string> FindTooLong(ContentFolder content, IEngineLog log, IReadOnlyList<DeviceLanguage> languages, string? file = null)
    {
        // At least one language is needed, as the first is the one the gallery opens templates in.
        using var gallery = new Gallery.Gallery(content, log) { Language = languages[0] };
        // Each language gets its own loaded texts once, before the loop, so that changing language
        // costs no reading. A language listed twice would make ToDictionary throw.
        var texts = languages.ToDictionary(static language => language, language => Read(content, $"{language}"));
        var keys = TextFolder.Read(content.Root, TextFolder.Complete).Keys;

        // Whoever renames a template renames it there, too.
        List<string> tooLong = [.. Guests.Select(static place => place.Key).Except(gallery.Entries).Select(static entry => $"There is no {entry}")];
        foreach (var entry in gallery.Entries.Where(static entry => entry.StartsWith("Prefabs/Ui/", StringComparison.Ordinal) && !entry.StartsWith("Prefabs/Ui/Kit/", StringComparison.Ordinal)))
        {
            // A new stage for each template keeps FindAll from returning labels of the one before.
            var stage = new Stage(log);
            gallery.Open(stage, entry);
            stage.Step();
            foreach (var language in languages)
            {
                foreach (var text in stage.FindAll<TextExt>()) text.Refresh(texts[language]);
                // The new texts get a step to settle in the layout before they are measured;
                // without it, sizes could still belong to the previous language.
                stage.Step();
                foreach (var (label, excess) in TextSizeChecker.FindTooLong(stage)) Note(language, label, excess);
            }

            // A lookup gives an empty sequence for a key it does not have, so templates without
            // guests simply skip this.
            foreach (var (name, pattern) in Guests[entry])
            {
                // Only the first label of that name is tried. If there is none, First throws and
                // ends the whole tour, whereas a missing template is merely added to the list.
                var label = stage.FindAll<Label>().First(label => label.Object.Name == name);
                // The pattern may match anywhere in the key unless it is anchored:
                // "STR_(UNIT|SPELLS)_NAME_.*1$" takes STR_UNIT_NAME_A1 but not STR_UNIT_NAME_A2.
                foreach (var key in keys.Where(key => Regex.IsMatch(key, pattern)))
                {
                    foreach (var language in languages)
                    {
                        // Marks that the game fills in are measured as a number of three digits:
                        // "{*N*} wins" becomes "100 wins".
                        label.Text = Placeholder().Replace(texts[language].GetText(key), "100");
                        stage.Step();
                        if (TextSizeChecker.FindExcess(label) is { } excess) Note(language, label, excess);
                    }
                }
            }

            // Reads the text from the label at the moment of the call, so it has to be called
            // before the next text is put in. The same label can be listed once for each language
            // and key.
            void Note(DeviceLanguage language, Label label, Vector2 excess) =>
                tooLong.Add($"{language}, {entry}, {label.Object.Name}: \"{label.Text}\" is too large by {excess}");

            if (file is null) continue;
            // This must stay last, as it overwrites the text of every label with a row of 85 x,
            // cut to what fits. A label with room for all 85 keeps -1 as its number.
            TextSizeChecker.CheckAllTexts(stage, fill: true);
            // Runs once for each template and adds to what the file already holds; a label with a
            // known path replaces its old record, so a second tour does not double the entries.
            TextSizeChecker.ExportMaxCharactersForVisibleLabels(stage, file);
        }

        return tooLong;
    }

    /// <summary>
    /// Finds word characters between {* and *}, so {*N*} is replaced but {N} stays as it is.
    /// </summary>
    [GeneratedRegex(@"\{\*\w+\*\}")]
    private static partial Regex Placeholder();

    /// <summary>
    /// Builds a separate manager on each call, which lets the languages lie side by side in the
    /// dictionary.
    /// </summary>
    private static TextManager Read(ContentFolder content, string language)
    {
        var texts = new TextManager(content.Root, Path.GetTempPath());
        texts.Init(language, DeviceLanguages.Default, TextUtils.GetPrecompiledTextTokens());
        return texts;
    }
}
