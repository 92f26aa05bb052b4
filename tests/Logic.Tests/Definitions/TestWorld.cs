/*
 * Builds the small world that the definition tests run on. A call parses the constant document
 * anew, lets the test change the tree and turns it back into text, which Load hands to
 * JSONDataFactory. Tests therefore go through the same reading and checking as any world text, and
 * no change made by one reaches another.
 */
using System.Text.Json.Nodes;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.Definitions;

/// <summary>A very small world that loads; tests change what they are about.</summary>
internal static class TestWorld
{
    /// <summary>
    /// The tables depend on each other and on the tests. UserHealth needs its four entries beside
    /// three levels, and Ai.Missions needs l00_t00_tut1001, whose team also serves missions without
    /// a row of their own. CustomSettings needs "default". A changed number here also shifts
    /// expected values in the formula tests.
    /// </summary>
    private const string Document = """
        {
          "Version": "7",
          "Globals": { "MinionBaseMovementSpeed": "1.9", "OstrelMaxLevel": 3, "PVPExchanceOpponentSCCost": "12", "MinionMaxLevelCommon": 3 },
          "Minions": {
            "Knight1": {
              "Id": "Knight1", "Type": "Tank", "Rarity": "Common", "Damage": 1, "Health": 1, "AttackSpeed": 1, "Range": 1,
              "EnergyCost": 5, "Stars": 1, "MovementSpeed": 2, "InTheGame": true
            },
            "Archer1": {
              "Id": "Archer1", "Type": "Ranger", "Rarity": "Rare", "Damage": 0.5, "Health": 0.5, "AttackSpeed": 2, "Range": 6,
              "EnergyCost": 3, "IsRanged": true, "InTheGame": true, "Speciality": "Storm1"
            }
          },
          "MinionPerks": { "Knight1": [ { "Perk": "Brutalo", "Star": 2 } ] },
          "TimingDb": { "AttackTimings": {}, "AttackDurations": {} },
          "UserProgression": [ { "XPNeeded": 10, "Attack": 5 }, { "XPNeeded": 20, "Attack": 6 }, { "XPNeeded": 30, "Attack": 7 } ],
          "UserHealth": [ 0, 100, 120, 150 ],
          "UnitStatsProgression": {
            "CommonCopies": [ 2, 4, 10 ], "CommonDamage": [ 100, 110, 121 ], "CommonHP": [ 400, 440, 484 ],
            "CommonSC": [ 5, 20, 50 ], "CommonEvo": [ 1, 1, 2 ], "CommonXp": [ 4, 5, 6 ],
            "RareCopies": [ 1, 2 ], "RareDamage": [ 200, 222 ], "RareHP": [ 800, 888 ],
            "RareSC": [ 10, 30 ], "RareEvo": [ 2, 3 ], "RareXp": [ 8, 9 ]
          },
          "Spells": { "Storm1": { "Id": "Storm1", "Value": 1.5, "Area": 2, "AreaCoef": 0.5, "Time": 3, "TimeCoef": 1, "Cooldown": 10, "CooldownCoef": -1 } },
          "Missions": {
            "pve1": { "Id": "pve1", "League": 1, "Region": 1, "Order": 1, "Type": "Boss" },
            "pve2": { "Id": "pve2", "League": 1, "Region": 1, "Order": 2, "UnlocksThrough": "pve1" },
            "pve3": { "Id": "pve3", "League": 2, "Region": 1, "Order": 1, "UnlocksThrough": "pve2" }
          },
          "PvpMissions": {},
          "MapProgress": [ [ { "MapId": "a" }, { "MapId": "b" } ], [ { "MapId": "c" } ] ],
          "Env": { "MissionEnvironments": { "pve1": { "Length": 20, "Environment": "Env_lake", "CameraStartPosition": "Left" } } },
          "Ai": {
            "Missions": { "l00_t00_tut1001": { "PatternId": "easy" }, "pve2": { "PatternId": "hard" } },
            "Definitions": { "easy": { "EnemyTeam": { "Name": "Easy" } }, "hard": { "EnemyTeam": { "Name": "Hard", "Units": [] } } }
          },
          "Leagues": [],
          "LeagueUnlocks": {},
          "CustomSettings": { "default": { "CardCost": { "Coef": 0.5 } } }
        }
        """;

    /// <summary>The document's text after the change.</summary>
    public static string Text(Action<JsonObject>? change = null)
    {
        // Parsing on each call gives every test its own tree, so a change may add, replace or
        // remove nodes freely.
        var document = JsonNode.Parse(Document)!.AsObject();
        change?.Invoke(document);
        return document.ToJsonString();
    }

    /// <summary>
    /// A change that breaks a rule of the document makes this throw a WorldDocumentException, which
    /// the tests of broken worlds rely on.
    /// </summary>
    public static Data Load(Action<JsonObject>? change = null) => JSONDataFactory.Load(Text(change));
}
