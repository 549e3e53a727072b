/*
 * Plays one battle with three heroes and makes the sample's scripts act one after another, with
 * assertions on what each leaves behind. The parts run in a fixed order on one arena and inherit
 * its cooldowns, runes and positions. Before places a sturdy target, Cast presses and releases a
 * skill, and Dismiss clears the target away. BattleComparer gets the sequence as a delegate and
 * repeats it for its pairings. The theory stands apart and needs only a Lua state.
 */
namespace Frameward.Presentation.Tests.Battle;

/// <summary>One battle in which each of the sample's scripts does its work.</summary>
public class SampleScriptTests
{
    private const int Blade = 0, Lamplighter = 1, Veteran = 2;
    private const int Barkling = 1001, Elder = 1006, Warden = 1101;

    // The comparer's second run shares the Lua state of the first, and of a battle that was cut off.
    [Fact]
    public void TheSampleScriptsAgreeInAllPairings() =>
        BattleComparer.AssertAgrees(new ArenaSetup { Heroes = ["Blade", "Lamplighter", "Veteran"] }, arena =>
        {
            // Moves the two other heroes away from each other. Each target is placed beside a
            // given hero, so the lamplighter's at distance 4 lands at x 24, z -4.
            arena.HeroAt(Lamplighter).SetPosition(new FVector3(20f, 0, -4), true);
            arena.HeroAt(Veteran).SetPosition(new FVector3(1f, 0, 4), true);
            TheWhirlDrawsIn(arena);
            ARisingCutThatHitsOffersItsFollowUp(arena);
            CindersBecomeARuneThatTheFlameSpends(arena);
            TeaSetsFirefliesAlight(arena);
            TheWardShieldsAndBindsTheWisp(arena);
            TheDuskWatchSavesOnce(arena);
            TheElderPlaysDeadOnce(arena);
            TheWardenCapsBlowsAndCallsBarklings(arena);
        });

    /// <summary>
    /// Each row passes nil to the script, because Lua gives nil for a name that does not exist. The
    /// expected word tells which argument was wrong.
    /// </summary>
    [Theory]
    [InlineData("On(BATTLE_UNIT_EVENT.OnLuaHurted, script.Nothng)", "function")]
    [InlineData("On(BATTLE_UNIT_EVENT.OnLuaHurt, print)", "event")]
    [InlineData("After('rest', 100, script.Nothng)", "function")]
    public void AMisspeltListenerIsAnErrorWhereItIsNamed(string call, string missing)
    {
        MainLoop.Reset();
        Assets.AddSource(new FolderSource(ContentPackage.FindSources()!));
        var lua = new SceneObject("Application").Add<ScriptHost>().OpenLua();
        // The first line builds the script object and the second makes the call, hence "Probe:2:"
        // in the message. Nothing is fired afterwards, so the error can only come from
        // registering.
        var error = Assert.Throws<LuaError>(() => lua.DoString($"script = require('pandora.BattleScript').Define():new()\nscript:{call}", "Probe"));
        Assert.StartsWith($"Probe:2: {missing} expected, got nil", error.Message);
        MainLoop.Reset();
    }

    private static void TheWhirlDrawsIn(Arena arena)
    {
        var victim = Before(arena, Blade, 4.5f);
        int x = victim.GetPosition().x;
        Cast(arena, Blade, 2, steps: 20);
        // The victim starts on the side of larger x, so being drawn in means a smaller x, here by
        // more than 5000 integer units.
        Assert.True(victim.GetPosition().x < x - 5000);
        Dismiss(arena, victim);
    }

    private static void ARisingCutThatHitsOffersItsFollowUp(Arena arena)
    {
        const int Slot = 3, FollowUp = 10900;
        var hero = arena.Hero;
        var button = hero.GetComboSkill(Slot)!;
        Cast(arena, Blade, Slot, steps: 45);
        Assert.True(button.m_IsCoolDown); // it met nobody

        // One round accepts the follow-up and one ignores it. The cooldown has to return either
        // way, and it must be over before the next round can cast again.
        foreach (bool takesIt in new[] { true, false })
        {
            Assert.True(arena.StepsUntil(() => !button.m_IsCoolDown));
            var victim = Before(arena, Blade, 1.3f);
            Cast(arena, Blade, Slot, steps: 1);
            // The offer alone is not enough: the hero must also be idle, or the next press would
            // meet the end of the first cut.
            Assert.True(arena.StepsUntil(() => PandoraSystem.IsQteVisible(hero.EntityIndex, FollowUp) && hero.GetCurActionStateId() == ACTION_STATE.Idle, 80));
            if (takesIt)
                Cast(arena, Blade, Slot, steps: 2);
            // Two steps after the press the follow-up must be the current skill, and without a
            // press it must not be.
            Assert.Equal(takesIt, PandoraSystem.IsUnitFreeSkillIdNow(hero.EntityIndex, FollowUp));
            Assert.True(arena.StepsUntil(() => button.m_IsCoolDown, 60));
            Dismiss(arena, victim);
        }
    }

    private static void CindersBecomeARuneThatTheFlameSpends(Arena arena)
    {
        var hero = arena.Hero;
        var victim = Before(arena, Blade, 1.3f);
        // Presses again until a rune appears, with 30 presses as the limit, since not each press
        // has to land a hit. The marks must then be back at 0.
        for (int press = 0; press < 30 && Runes() == 0; press++)
            Cast(arena, Blade, 0, steps: 5);
        Assert.Equal((1, 0), (Runes(), victim.MarkControl.GetMarkNumById(1)));
        Dismiss(arena, victim);

        Cast(arena, Blade, 4, steps: 12);
        // The only rune is spent, from 1 to 0, and one charge for a following skill is gained.
        // Slot 1 is then pressed until that charge is gone, at most 8 times.
        Assert.Equal((0, 1), (Runes(), hero.SkillController.SoftNextSkillCount));
        for (int press = 0; press < 8 && hero.SkillController.SoftNextSkillCount > 0; press++)
            Cast(arena, Blade, 1, steps: 2);
        Assert.Equal(0, hero.SkillController.SoftNextSkillCount);

        int Runes() => hero.RuneControl.GetRuneCountByType((int)RUNE_TYPE.AttrFire);
    }

    private static void TeaSetsFirefliesAlight(Arena arena)
    {
        var victim = Before(arena, Lamplighter, 4);
        // The item comes first and gets 30 steps to work. Only fireflies cast after it can set the
        // victim on fire.
        arena.HeroAt(Lamplighter).GetItem(1)!.Use();
        arena.Steps(30);
        Cast(arena, Lamplighter, 1, steps: 45);
        Assert.True(victim.BuffController.HasBuff((int)BUFF_TYPE.Burn));
        Dismiss(arena, victim);
    }

    private static void TheWardShieldsAndBindsTheWisp(Arena arena)
    {
        var hero = arena.HeroAt(Lamplighter);
        Cast(arena, Lamplighter, 4, steps: 45);
        Cast(arena, Lamplighter, 2, steps: 30);
        hero.RecoverRateHp(1000, hero.EntityIndex);
        // The integer division rounds down, so a shield just below a quarter of the maximum health
        // gives 24.
        Assert.InRange(hero.ShieldController.AllShieldHP * 100 / hero.Attr.GetMaxHp(), 24, 25); // 15 of the ward, 10 of healing
        // If no wisp is bound, the left side of the chain is null and the comparison fails, so
        // this also checks that the link exists.
        Assert.Equal(hero, hero.BuffController.GetDamageJumpTarget()?.GetMaster());
        // The binding must run out within these steps. All monsters still alive are then killed,
        // to leave the field empty for the next parts.
        arena.Steps(170);
        Assert.Null(hero.BuffController.GetDamageJumpTarget());
        arena.Scene.GetAllMonster().ForEach(wisp => wisp.ForceKill());
    }

    private static void TheDuskWatchSavesOnce(Arena arena)
    {
        var hero = arena.HeroAt(Veteran);
        hero.ForceEnterSkillCD(0); // or his last light would save him first
        hero.SuperKill(false, true);
        arena.Steps(2);
        // Survival alone is not enough: the protection counter must also be 0, so the rescue has
        // been consumed.
        Assert.Equal((true, 0), (hero.IsAlive() && hero.Attr.HP > 0, hero.activeDeathProtection));
    }

    private static void TheElderPlaysDeadOnce(Arena arena)
    {
        // The elder is created with thinking on, unlike the targets from Before, and has 40 steps
        // to get going before the blow.
        var elder = arena.Monster(Elder, 28, 4, thinks: true);
        arena.Steps(40);
        elder.SuperKill(false, true);
        Assert.True(arena.StepsUntil(() => PandoraSystem.IsInLyingFakeDead(elder.EntityIndex), 100));
        Assert.True(arena.StepsUntil(() => elder.GetCurActionStateId() != ACTION_STATE.Lying, 150));
        // After the first kill the elder must lie down, rise, and then read 300 to 350. The second
        // kill below must end in real death.
        Assert.InRange(PandoraSystem.GetUnitHpPercent(elder.EntityIndex), 300, 350);
        arena.Steps(40); // who gets up cannot be hurt for a moment
        elder.SuperKill(false, true);
        Assert.True(arena.StepsUntil(elder.IsDead, 60));
    }

    private static void TheWardenCapsBlowsAndCallsBarklings(Arena arena)
    {
        var warden = arena.Monster(Warden, 28, thinks: true);
        arena.Steps(40);
        warden.SuperKill(false, true);
        // A blow that would otherwise kill may only lower the reading to about 900, with one unit
        // of tolerance on each side.
        Assert.InRange(PandoraSystem.GetUnitHpPercent(warden.EntityIndex), 899, 901);
        // Turns off hits on the heroes, so that they stay unharmed while the warden lives on and
        // calls its helpers.
        foreach (var hero in arena.Scene.GetAllHeros())
            hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, false);
        Assert.True(arena.StepsUntil(() => Called() == 2));
        warden.ForceKill();
        // Only the warden is killed, so the count can fall to 0 only if his barklings go with him.
        Assert.True(arena.StepsUntil(() => Called() == 0, 200));

        int Called() => arena.Scene.GetSameMonsterNum(Barkling, warden.EntityIndex);
    }

    /// <summary>A barkling that does nothing and bears much.</summary>
    private static BattleMonster Before(Arena arena, int seat, float distance)
    {
        // Keeps the hero's z and adds the distance to x. The monster gets 25 steps to settle
        // before its maximum health is raised.
        var at = arena.HeroAt(seat).GetPosition();
        var monster = arena.Monster(Barkling, at.fx + distance, at.fz);
        arena.Steps(25);
        PandoraSystem.ChangeRateMaxHp(monster.EntityIndex, 20_000);
        return monster;
    }

    private static void Dismiss(Arena arena, BattleMonster monster)
    {
        // The waiting time keeps a dying monster from mixing with the next check.
        monster.ForceKill();
        arena.Steps(100);
    }

    private static void Cast(Arena arena, int seat, int slot, int steps)
    {
        // Press and release are separate commands with a step call between them. The given number
        // of steps starts after the release.
        arena.HeroAt(seat).OnFreeSkillCommand(slot, JoyVec.zero, FREE_SKILL_ACTION.Press, 0);
        arena.Steps();
        arena.HeroAt(seat).OnFreeSkillCommand(slot, JoyVec.zero, FREE_SKILL_ACTION.Up, 0);
        arena.Steps(steps);
    }
}
