/*
 * Drives three heroes through a chain of checks in one arena, each of which triggers a script and
 * then reads positions, runes, buffs, shields or health. The checks share heroes, cooldowns and
 * runes, so each one starts from what the last one left, and most remove their monsters before
 * they return. CreateTarget, Cast and KillTargetAndRunSteps are the common steps for spawning,
 * using a skill and cleaning up. The comparer receives the whole chain as a delegate, so all runs
 * go through the same sequence. A separate theory checks the errors of wrong Lua registrations
 * without any battle.
 */
namespace Frameward.Presentation.Tests.Battle;

/// <summary>Tests most battle scripts of the sample game in a single battle.</summary>
public class SampleGameScriptTests
{
    private const int BladeSeat = 0, LamplighterSeat = 1, VeteranSeat = 2;
    private const int BarklingMonsterId = 1001, ElderMonsterId = 1006, WardenMonsterId = 1101;

    // Plays the battle in several configurations. Some of them reuse the Lua state of a previous battle.
    [Fact]
    public void SampleScriptsWorkAndAreDeterministic() =>
        BattleDeterminismAssert.AssertSameResults(new ArenaSetup { Heroes = ["Blade", "Lamplighter", "Veteran"] }, arena =>
        {
            // The heroes are spread out because targets spawn relative to a hero. A target for the
            // lamplighter at distance 4 stands at x 24, z -4, far from Blade's targets.
            arena.GetHero(LamplighterSeat).SetPosition(new FVector3(20f, 0, -4), true);
            arena.GetHero(VeteranSeat).SetPosition(new FVector3(1f, 0, 4), true);
            AssertWhirlPullsEnemies(arena);
            AssertRisingCutOffersFollowUpOnHit(arena);
            AssertFireMarksCreateConsumableRune(arena);
            AssertTeaMakesFirefliesBurnEnemies(arena);
            AssertWardProtectsHero(arena);
            AssertDuskWatchPreventsOneDeath(arena);
            AssertElderFakesDeathOnce(arena);
            AssertWardenLimitsDamageAndSummonsMonsters(arena);
        });

    /// <summary>
    /// Lua returns nil for an unknown field, so a misspelt name reaches the registration as nil.
    /// The second argument is the kind of value the error must ask for.
    /// </summary>
    [Theory]
    [InlineData("On(BATTLE_UNIT_EVENT.OnLuaHurted, script.Nothng)", "function")]
    [InlineData("On(BATTLE_UNIT_EVENT.OnLuaHurt, print)", "event")]
    [InlineData("After('rest', 100, script.Nothng)", "function")]
    public void RegisteringUnknownEventOrFunctionFails(string call, string missing)
    {
        MainLoop.Reset();
        Assets.AddSource(new FolderSource(ContentPackage.FindContentSourceFolder()!));
        var lua = new SceneObject("Application").Add<TestScriptHost>().CreateLua();
        var error = Assert.Throws<LuaScriptException>(() => lua.DoString($"script = require('pandora.BattleScript').Define():new()\nscript:{call}", "Probe"));
        Assert.StartsWith($"Probe:2: {missing} expected, got nil", error.Message);
        MainLoop.Reset();
    }

    private static void AssertWhirlPullsEnemies(Arena arena)
    {
        var victim = CreateTarget(arena, BladeSeat, 4.5f);
        int x = victim.GetPosition().x;
        Cast(arena, BladeSeat, 2, steps: 20);
        // The target stands at a larger x than the hero, so a pull lowers its x. The integer
        // coordinate must drop by more than 5000, so a small shift does not pass.
        Assert.True(victim.GetPosition().x < x - 5000);
        KillTargetAndRunSteps(arena, victim);
    }

    private static void AssertRisingCutOffersFollowUpOnHit(Arena arena)
    {
        const int Slot = 3, FollowUp = 10900;
        var hero = arena.Hero;
        var button = hero.GetComboSkill(Slot)!;
        Cast(arena, BladeSeat, Slot, steps: 45);
        Assert.True(button.m_IsCoolDown); // no follow-up is offered, because no enemy was hit

        // The first round takes the offered follow-up and the second lets it lapse. In both cases
        // the button must go on cooldown again, which the next round waits out before it casts.
        foreach (bool usesFollowUp in new[] { true, false })
        {
            Assert.True(arena.RunStepsUntil(() => !button.m_IsCoolDown));
            var victim = CreateTarget(arena, BladeSeat, 1.3f);
            Cast(arena, BladeSeat, Slot, steps: 1);
            // Waits for the offer and for the hero to be idle again, so that the second press does
            // not fall into the first cut's action.
            Assert.True(arena.RunStepsUntil(() => PandoraSystem.IsQteVisible(hero.EntityIndex, FollowUp)
                && hero.GetCurActionStateId() == ACTION_STATE.Idle, 80));
            if (usesFollowUp)
                Cast(arena, BladeSeat, Slot, steps: 2);
            // Checked right after the optional press, while the follow-up is still running.
            // Without the press it must not have started by itself.
            Assert.Equal(usesFollowUp, PandoraSystem.IsUnitFreeSkillIdNow(hero.EntityIndex, FollowUp));
            Assert.True(arena.RunStepsUntil(() => button.m_IsCoolDown, 60));
            KillTargetAndRunSteps(arena, victim);
        }
    }

    private static void AssertFireMarksCreateConsumableRune(Arena arena)
    {
        var hero = arena.Hero;
        var victim = CreateTarget(arena, BladeSeat, 1.3f);
        // The number of presses is not fixed, because a press during a running attack need not
        // give a hit. The loop stops at the first rune, or after 30 presses, and the assertion
        // then fails if there is none.
        for (int press = 0; press < 30 && Runes() == 0; press++)
            Cast(arena, BladeSeat, 0, steps: 5);
        // The marks must be used up when the rune appears, so the expected pair is one rune and no
        // marks.
        Assert.Equal((1, 0), (Runes(), victim.MarkControl.GetMarkNumById(1)));
        KillTargetAndRunSteps(arena, victim);

        // The third hit also creates a rune if it kills the target.
        victim = CreateTarget(arena, BladeSeat, 1.3f);
        // Stops at two marks, so that the next hit is the third. With health set to 1 that hit
        // also kills, and the runes must still go from 1 to 2.
        for (int press = 0; press < 30 && victim.MarkControl.GetMarkNumById(1) < 2; press++)
            Cast(arena, BladeSeat, 0, steps: 5);
        victim.Attr.SetHp(1);
        for (int press = 0; press < 30 && victim.IsAlive(); press++)
            Cast(arena, BladeSeat, 0, steps: 5);
        Assert.Equal((2, 0), (Runes(), victim.MarkControl.GetMarkNumById(1)));
        arena.RunSteps(100);

        Cast(arena, BladeSeat, 4, steps: 12);
        // The skill in slot 4 spends one of the two runes and grants one charge in
        // SoftNextSkillCount. The loop below uses that charge up with slot 1.
        Assert.Equal((1, 1), (Runes(), hero.SkillController.SoftNextSkillCount));
        for (int press = 0; press < 8 && hero.SkillController.SoftNextSkillCount > 0; press++)
            Cast(arena, BladeSeat, 1, steps: 2);
        Assert.Equal(0, hero.SkillController.SoftNextSkillCount);

        int Runes() => hero.RuneControl.GetRuneCountByType((int)RUNE_TYPE.AttrFire);
    }

    private static void AssertTeaMakesFirefliesBurnEnemies(Arena arena)
    {
        var victim = CreateTarget(arena, LamplighterSeat, 4);
        // The tea must be used before the skill, because the burn comes from fireflies cast while
        // the tea is at work.
        arena.GetHero(LamplighterSeat).GetItem(1)!.Use();
        arena.RunSteps(30);
        Cast(arena, LamplighterSeat, 1, steps: 45);
        Assert.True(victim.BuffController.HasBuff((int)BUFF_TYPE.Burn));
        KillTargetAndRunSteps(arena, victim);
    }

    private static void AssertWardProtectsHero(Arena arena)
    {
        var hero = arena.GetHero(LamplighterSeat);
        Cast(arena, LamplighterSeat, 4, steps: 45);
        Cast(arena, LamplighterSeat, 2, steps: 30);
        // Health is lowered to nine tenths so that the heal has something to restore. With a
        // maximum of 1000 it goes from 900 back to 1000.
        hero.Attr.SetHp(hero.Attr.GetMaxHp() * 9 / 10);
        hero.RecoverRateHp(1000, hero.EntityIndex);
        Assert.Equal(hero.Attr.GetMaxHp(), hero.Attr.HP);
        // The division rounds down, so 24 is accepted too: a shield of 249 with 1000 maximum
        // health gives 24.
        Assert.InRange(hero.ShieldController.AllShieldHP * 100 / hero.Attr.GetMaxHp(), 24, 25); // 15 from the ward skill and 10 from healing
        var wisp = (BattleActor)hero.BuffController.GetDamageJumpTarget()!;
        Assert.Equal(hero, wisp.GetMaster());
        // Both values are taken before the first hit. The hero's value includes the shield,
        // because damage that the shield absorbs would not show in his health alone.
        int wispHp = wisp.UnitData.Attr!.HP, heroHp = GetHpWithShield(), lostHp = 0;
        var attacker = CreateTarget(arena, LamplighterSeat, 4);
        for (int i = 0; i < 10 && lostHp == 0; i++) // hits can miss
        {
            new TestHit(1, (BATTLE_EFFECT_ATTR_TYPE.DamageRate, 1000)).Apply(attacker, hero);
            lostHp = heroHp - GetHpWithShield();
        }
        // The wisp must have had enough health for its whole share, or the equality below could
        // not hold. For example, if the hero loses 20 from health and shield, the wisp must lose
        // 20 as well.
        Assert.InRange(lostHp, 2, wispHp);
        Assert.Equal(lostHp, wispHp - wisp.UnitData.Attr.HP); // each takes half of the damage
        attacker.ForceKill();
        // Long enough for the link between hero and wisp to end, which the null target confirms.
        arena.RunSteps(170);
        Assert.Null(hero.BuffController.GetDamageJumpTarget());
        // Removes all monsters that are left, so that they do not disturb the later checks.
        arena.Scene.GetAllMonster().ForEach(monster => monster.ForceKill());

        int GetHpWithShield() => hero.Attr.HP + (int)hero.ShieldController.AllShieldHP;
    }

    private static void AssertDuskWatchPreventsOneDeath(Arena arena)
    {
        var hero = arena.GetHero(VeteranSeat);
        hero.ForceEnterSkillCD(0); // puts another skill that prevents death on cooldown
        hero.SuperKill(false, true);
        arena.RunSteps(2);
        // The hero must survive the kill with health left, and the protection must be used up, so
        // its counter is back at 0.
        Assert.Equal((true, 0), (hero.IsAlive() && hero.Attr.HP > 0, hero.activeDeathProtection));
    }

    private static void AssertElderFakesDeathOnce(Arena arena)
    {
        // Unlike the passive targets, the elder needs its AI. The steps that follow give it time
        // to start before the kill.
        var elder = arena.CreateMonster(ElderMonsterId, 28, 4, isAiEnabled: true);
        arena.RunSteps(40);
        elder.SuperKill(false, true);
        // The first kill must lead to lying down, then to getting up with a reading of 300 to 350.
        // Each wait has its own step limit, so a stuck state fails there and not at a later
        // assertion.
        Assert.True(arena.RunStepsUntil(() => PandoraSystem.IsInLyingFakeDead(elder.EntityIndex), 100));
        Assert.True(arena.RunStepsUntil(() => elder.GetCurActionStateId() != ACTION_STATE.Lying, 150));
        Assert.InRange(PandoraSystem.GetUnitHpPercent(elder.EntityIndex), 300, 350);
        arena.RunSteps(40); // the monster is briefly invincible after getting up
        elder.SuperKill(false, true);
        // The second kill must be final, which shows that the fake death works only once.
        Assert.True(arena.RunStepsUntil(elder.IsDead, 60));
    }

    private static void AssertWardenLimitsDamageAndSummonsMonsters(Arena arena)
    {
        const int CourageBuffId = 1025;
        var warden = arena.CreateMonster(WardenMonsterId, 28, isAiEnabled: true);
        BuffControl.TryAddBuff(CourageBuffId, 0, 20_000, warden, warden, false, null); // buffs from the level must not stop the script
        arena.RunSteps(40);
        warden.SuperKill(false, true);
        // The same call that would kill a normal monster may only bring the warden down to a
        // reading of about 900. The range allows for rounding.
        Assert.InRange(PandoraSystem.GetUnitHpPercent(warden.EntityIndex), 899, 901);
        // The heroes can no longer be hit while the warden fights on, so its attacks do not
        // interfere with the wait for its summons.
        foreach (var hero in arena.Scene.GetAllHeros())
            hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, false);
        Assert.True(arena.RunStepsUntil(() => CountSummons() == 2));
        warden.ForceKill();
        // The summons must disappear with their master; only he is killed here.
        Assert.True(arena.RunStepsUntil(() => CountSummons() == 0, 200));

        int CountSummons() => arena.Scene.GetSameMonsterNum(BarklingMonsterId, warden.EntityIndex);
    }

    /// <summary>Spawns a passive monster with a lot of health.</summary>
    private static BattleMonster CreateTarget(Arena arena, int seat, float distance)
    {
        // The target shares the hero's z and stands at a larger x, so skills cast towards positive
        // x can reach it.
        var at = arena.GetHero(seat).GetPosition();
        var monster = arena.CreateMonster(BarklingMonsterId, at.fx + distance, at.fz);
        arena.RunSteps(25);
        // Raises the maximum health after the spawn has settled, so that the target survives the
        // casts of a check.
        PandoraSystem.ChangeRateMaxHp(monster.EntityIndex, 20_000);
        return monster;
    }

    private static void KillTargetAndRunSteps(Arena arena, BattleMonster monster)
    {
        // The steps after the kill let the body and running effects go before the next target
        // appears.
        monster.ForceKill();
        arena.RunSteps(100);
    }

    private static void Cast(Arena arena, int seat, int slot, int steps)
    {
        // A cast is a press and a release with steps between them, so that both are seen by the
        // battle. The steps argument counts only the time after the release. The zero stick gives
        // no aiming direction.
        arena.GetHero(seat).OnFreeSkillCommand(slot, JoyVec.zero, FREE_SKILL_ACTION.Press, 0);
        arena.RunSteps();
        arena.GetHero(seat).OnFreeSkillCommand(slot, JoyVec.zero, FREE_SKILL_ACTION.Up, 0);
        arena.RunSteps(steps);
    }
}
