using Ostrel.Logic.Battle.Engine;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class WholeBattleTests
{
    [Fact]
    public void TheSameSeedAndDecksGiveTheSameBattleToTheLastEvent()
    {
        Parallel.For(0, 200, seed =>
        {
            Assert.Equal(Play(seed), Play(seed));
        });

        static string Play(int seed)
        {
            var random = new Random(seed);
            var battle = TestBattle.Auto(seed, TestBattle.RandomProfile(random), TestBattle.RandomProfile(random), gen2: seed % 2 == 0);
            var log = battle.PlayToTheEnd();

            return log;
        }
    }
}
