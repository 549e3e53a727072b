/*
 * Plays one scripted fight of two heroes through BattleComparer: wound, tea, pet skill, death,
 * ember and rebirth. The friend is killed 100 steps before the rebirth is requested.
 */
namespace Frameward.Presentation.Tests.Battle;

public class HeroAgreementTests
{
    private const int Tea = 1, Ember = 2;

    [Fact]
    public void ItemsDeathAndRebirthAgreeInAllPairings() => BattleComparer.AssertAgrees(new ArenaSetup { Heroes = ["Veteran", "Lamplighter"] }, arena =>
    {
        var (veteran, friend) = (arena.HeroAt(0), arena.HeroAt(1));
        arena.Steps(5);

        // Only the veteran's own client asks for his tea.
        veteran.Attr.ChangeHp(100 - veteran.Attr.HP, 0, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
        arena.Command(0, new UseItemFrame { ConfigId = Tea });
        friend.BattlePet!.FreeSkill();
        arena.Steps(60);

        friend.ForceKill();
        arena.Steps(100);
        arena.Command(0, new UseItemFrame { ConfigId = Ember });
        arena.Command(0, new PlayerRebornFrame { TargetUid = friend.GetUid() });
        // The rebirth is only a command, so it gets 200 steps to take effect before the check
        // below.
        arena.Steps(200);
        Assert.True(friend.IsAlive());
        Assert.Empty(arena.Errors);
    });
}
