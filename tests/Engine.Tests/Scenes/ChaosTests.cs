/*
 * Runs a stage for 2000 frames while its components disturb each other from within their own
 * hooks, and checks that the hooks still come in a legal order. Chaos builds small trees and
 * strikes at random victims; Restless remembers its last hook, checks the next against it and then
 * lets Chaos strike. A wrong order throws, the stage logs it, and the test fails because the log
 * must stay empty. The fixed seeds make a failure repeatable.
 */
using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Tests.Scenes;

/// <summary>Objects that create, destroy, move and switch each other at random in all of their hooks.</summary>
public class ChaosTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(7)]
    public void Hooks_keep_their_order_whatever_happens_in_them(int seed)
    {
        var log = new ListLog();
        var stage = new Stage(log);
        var chaos = new Chaos(stage, new Random(seed));
        for (var i = 0; i < 20; i++) chaos.Create(null);
        for (var frame = 0; frame < 2000; frame++)
        {
            stage.Step();
            Assert.Equal([], log.Lines);
            // Destroyed and off the stage must mean the same once a frame is over. This has to be
            // checked before the destroyed ones are dropped from the list.
            Assert.All(chaos.Everyone, one => Assert.True(one.IsDestroyed == !chaos.IsOnStage(one.Object), one.Object.Path));
            chaos.Everyone.RemoveAll(one => one.IsDestroyed);
            Assert.All(chaos.Everyone, static one =>
            {
                Assert.True(one.Object.IsActive == (one.Object.ActiveSelf && one.Object.Parent is null or { IsActive: true }), "active");
                Assert.True(one.IsRunning == (one.Enabled && one.Object.IsActive), "running");
                Assert.True(one.Last != "made", "created");
            });
        }

        // Without this the hooks of the last clearing could create new objects after the copy of
        // the top list was taken.
        chaos.IsOver = true;
        foreach (var top in stage.Top.ToList()) top.DestroyNow();
        Assert.Equal([], log.Lines);
        Assert.All(chaos.Everyone, one => Assert.Equal("destroyed", one.Last));
    }

    private sealed class Chaos(Stage stage, Random random)
    {
        public List<Restless> Everyone { get; } = [];

        public bool IsOver { get; set; }

        public void Create(SceneObject? parent)
        {
            // While assembling no hook runs, so the whole tree is built and listed in Everyone
            // before Awaken lets the first hook strike at it.
            var top = new SceneObject(stage, "restless", parent, assembling: true);
            Add(top);
            for (var i = random.Next(3); i > 0; i--) Add(new SceneObject(stage, "below", top, assembling: true) { ActiveSelf = random.Next(3) > 0 });
            top.Awaken();

            void Add(SceneObject thing)
            {
                var restless = new Restless { Chaos = this };
                thing.Add(restless);
                Everyone.Add(restless);
            }
        }

        /// <summary>
        /// Looks from both sides on the way up: a parent that no longer lists its child counts as
        /// off the stage.
        /// </summary>
        public bool IsOnStage(SceneObject thing) => thing.Parent is null ? stage.Top.Contains(thing) : thing.Parent.Children.Contains(thing) && IsOnStage(thing.Parent);

        public void Strike(SceneObject self)
        {
            // Seven of eight hooks pass quietly.
            if (IsOver || random.Next(8) > 0) return;
            var victim = Everyone[random.Next(Everyone.Count)].Object;
            switch (random.Next(7))
            {
                case 0 when victim.Alive():
                    victim.Destroy();
                    break;
                case 1 when victim.Alive():
                    victim.DestroyNow();
                    break;
                case 2 when victim.Alive():
                    victim.ActiveSelf = !victim.ActiveSelf;
                    break;
                // A thing may not go below itself or its own descendants, since that would close a
                // ring of parents.
                case 3 when victim.Alive() && self.Alive() && !IsBelow(self, victim):
                    victim.SetParent(self);
                    break;
                case 4 when victim.Alive():
                    victim.Get<Restless>()!.Enabled = random.Next(2) > 0;
                    break;
                // Also reached when the condition of a case above fails, so a strike at a dead
                // victim creates something instead. New trees stop at 60 living components.
                default:
                    if (Everyone.Count(static one => !one.IsDestroyed) < 60) Create(random.Next(2) > 0 ? self : null);
                    break;
            }
        }

        private static bool IsBelow(SceneObject thing, SceneObject top) => thing == top || (thing.Parent is not null && IsBelow(thing.Parent, top));
    }

    private sealed class Restless : Component
    {
        private bool hasStarted;

        public required Chaos Chaos { get; init; }

        public string Last { get; private set; } = "made";

        protected override void OnCreated() => Go("created", Last == "made");

        protected override void OnEnabled() => Go("enabled", Last is "created" or "disabled");

        protected override void OnStart()
        {
            Go("started", Last == "enabled" && !hasStarted);
            hasStarted = true;
        }

        /// <summary>
        /// A component switched off and on again is "enabled" but does not start twice, so
        /// hasStarted decides whether it may update.
        /// </summary>
        protected override void OnUpdate() => Go(Last, Last is "enabled" or "started" && hasStarted && !IsDestroyed && Object.IsActive);

        protected override void OnDisabled() => Go("disabled", Last is "enabled" or "started");

        protected override void OnDestroyed() => Go("destroyed", Last is "created" or "disabled");

        private void Go(string to, bool isRight)
        {
            if (!isRight) throw new InvalidOperationException($"{to} after {Last}");
            // Set before the strike, because that may call another hook of this same component
            // before it returns.
            Last = to;
            Chaos.Strike(Object);
        }
    }
}
