using Ostrel.Game.Map.Missions;

namespace Ostrel.Game.Map.Sequences;

/// <summary>Introduces a region: its missions pop up one by one, then the portal hops in, or away to a later region.</summary>
public sealed class RegionIntroduction : Component
{
    /// <summary>Seconds for a look at the land.</summary>
    private const float BeforeTheFirst = 0.8f;

    private static readonly MissionTypes[] MapMissions = [MissionTypes.MapCamp, MissionTypes.MapMain, MissionTypes.MapPvp];

    /// <summary>Also true for a region in which the player has won a mission on another device.</summary>
    public bool WasRegionIntroducted(int league, int region)
    {
        var user = Root.User;
        return WorldMapUtils.Current.GetMissionDefinitionFor(league, region, MapMissions).Exists(mission => user.IsMissionFinished(mission.Id))
            || Load().Items.Contains(region);
    }

    public void SaveRegionAsIntroduced(int region)
    {
        var saved = Load();
        if (!saved.Items.Contains(region)) saved.Items.Add(region);
        Root.Instance.DataSaver.Save(WorldMapDef.KEY_REGION_INTRODUCTIONS, saved);
    }

    /// <summary>The regions of the next chapter are new again.</summary>
    public void OnLeagueFinished() => Root.Instance.DataSaver.DeleteKey(WorldMapDef.KEY_REGION_INTRODUCTIONS);

    /// <param name="missions">All of the region, still hidden.</param>
    /// <param name="finishButton">The portal, hidden as well.</param>
    /// <param name="isLastTier">Whether it belongs here.</param>
    public IEnumerator<Wait> PlayRegionIntroduction(IReadOnlyList<BaseMission> missions, MapFinishButton finishButton, bool isLastTier)
    {
        using (new Cover(unseen: true))
        {
            yield return Wait.Seconds(BeforeTheFirst);
            foreach (var mission in missions)
            {
                mission.Object.ActiveSelf = true;
                mission.PlayIntroducePopupAnim();
                yield return Wait.Seconds(0.1f);
            }

            finishButton.SetVisible(true);
            yield return Wait.For(StartTask(isLastTier ? finishButton.PlayPopInAnimation() : finishButton.PlayJumpOutAnimation()));
            finishButton.SetVisible(isLastTier);
        }
    }

    private static RegionIntroductionSaveData Load() =>
        Root.Instance.DataSaver.GetSerializable(WorldMapDef.KEY_REGION_INTRODUCTIONS, new RegionIntroductionSaveData());
}

/// <summary>The regions of the present chapter that the player has seen.</summary>
public sealed class RegionIntroductionSaveData : SavedList<int>;
