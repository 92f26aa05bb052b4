/*
 * Makes the map's pieces from templates: missions and the finish button at once, regions only
 * after their template has loaded in a task. Each region request takes a new number, and a routine
 * whose number is no longer the latest ends without calling back. The path of the region last made
 * is kept in the persistent data, so that the next request can clear its template from the cache.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Map.Missions;
using Ostrel.Game.Map.Regions;
using Ostrel.Game.Ui;

namespace Ostrel.Game.Map;

public sealed class MapFactory : Component, IMapFactory
{
    private const string LastCachedMap = "LastCachedMap";

    /// <summary>
    /// Raised by each request: of two in quick succession, numbered 1 and 2, the first finds 2 here
    /// after its load and stops.
    /// </summary>
    private int wantedRegion;

    public Template MissionPogTemplate = null!;

    public Template FinishButton = null!;

    /// <summary>Shown when the template of a region is missing.</summary>
    public string FallbackRegionName { get; set; } = "";

    public static string GetMapReagionFullPath(string regionName) => Extensions.Combine(Paths.MapLeaguesDir, regionName);

    public BaseMission CreateMission(bool main, string id)
    {
        // A pooled object may have served before, so id and type are set on every call.
        var mission = Root.Instance.Res.Instantiate(MissionPogTemplate, useObjectPool: true).Get<BaseMission>()!;
        mission.Id = id;
        mission.Init(main ? BaseMission.MissionType.Main : BaseMission.MissionType.Side);
        return mission;
    }

    public MapFinishButton CreateMapFinishButton() => Root.Instance.Res.Instantiate(FinishButton, useObjectPool: true).Get<MapFinishButton>()!;

    /// <summary>Only the region asked for last is made: whoever swipes on does not wait for those between.</summary>
    public void CreateRegion(string templatePath, Action<MapRegionController> onFinished) =>
        StartTask(CreateRegionInternalRoutine(templatePath, ++wantedRegion, onFinished));

    private IEnumerator<Wait> CreateRegionInternalRoutine(string name, int number, Action<MapRegionController> onFinished)
    {
        var res = Root.Instance.Res;
        foreach (var path in (string[])[GetMapReagionFullPath(name), GetMapReagionFullPath(FallbackRegionName)])
        {
            // The same region asked for again keeps its cached template.
            if (Root.Instance.PersistentData.PopData(LastCachedMap) is string previous && previous != path) res.TemplateCache.Clear(previous);
            Template? template = null;
            yield return Wait.For(StartTask(res.LoadTemplate(path, loaded => template = loaded, localAsync: true)));
            // Tested after the wait, during which a newer request can come, and before anything is
            // recorded or instantiated.
            if (number != wantedRegion) yield break;
            // Null here moves on to the fallback, or after that to the error below.
            if (template is null) continue;
            Root.Instance.PersistentData.PushData(LastCachedMap, path, overwrite: true);
            onFinished(res.Instantiate(res.TemplateCache.Cache(path, template), useObjectPool: true).Get<MapRegionController>()!);
            yield break;
        }

        // Here onFinished has not been called, so the caller gets no region.
        Stage.Log.Error($"The map has neither the region {name} nor {FallbackRegionName}");
    }
}
