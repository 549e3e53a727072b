/*
 * Runs a fixed sequence of item use, pet skill, death and revival for two heroes and lets
 * BattleDeterminismAssert compare the results. Direct calls on the heroes and commands from seat 0
 * are mixed, with fixed numbers of steps between them.
 */
namespace Frameward.Presentation.Tests.Battle;

public class HeroDeterminismTests
{
    private const int HealingItemId = 1, ReviveCoinItemId = 2;

    [Fact]
    public void ItemUseAndRevivalAreDeterministic() =>
        BattleDeterminismAssert.AssertSameResults(new ArenaSetup { Heroes = ["Veteran", "Lamplighter"] }, arena =>
        {
            var (veteran, friend) = (arena.GetHero(0), arena.GetHero(1));
            arena.RunSteps(5);

            // Lower the hero's HP, then use a healing item.
            veteran.Attr.ChangeHp(100 - veteran.Attr.HP, 0, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
            arena.SendCommand(0, new UseItemFrame { ConfigId = HealingItemId });
            friend.BattlePet!.FreeSkill();
            arena.RunSteps(60);

            friend.ForceKill();
            arena.RunSteps(100);
            arena.SendCommand(0, new UseItemFrame { ConfigId = ReviveCoinItemId });
            // Seat 0 asks for the revival of the hero in seat 1, so the target is given by its
            // uid.
            arena.SendCommand(0, new PlayerRebornFrame { TargetUid = friend.GetUid() });
            arena.RunSteps(200);
            Assert.True(friend.IsAlive());
            Assert.Empty(arena.Errors);
        });
}
