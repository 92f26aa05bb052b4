using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Figures.Prototypes;

namespace Ostrel.Tools.Preview;

/// <summary>Looks for figures by what their files say of them.</summary>
public static class PrototypeUtils
{
    /// <summary>Leaders first, then units.</summary>
    public static IEnumerable<Prototype> GetAllPrototypes() =>
        from folder in new[] { Paths.CharacterPrototypeDir, Paths.UnitPrototypeDir }
        from file in Root.Setup.Content.List(folder.TrimEnd('/'), ".xml")
        select Root.Instance.Res.LoadTemplate(file[..^".xml".Length])!.Get<Prototype>()!;

    /// <summary>Those with something to shoot.</summary>
    public static IEnumerable<Prototype> FindProjectilePrototypes() => GetAllPrototypes().Where(static prototype => prototype.Projectile is not null);

    public static IEnumerable<Prototype> FindPrototypesByCustomData(string key, string value) =>
        GetAllPrototypes().Where(prototype => prototype.CustomDatas.Contains(new CustomData(key, value)));
}
