/*
 * Casts the configured skills one by one in a single shared battle and breaks off each cast at
 * every step it lasts. A first, undisturbed cast measures the number of steps, and each following
 * cast is interrupted at one of them. After every cast the monsters are killed and the hero is
 * restored, then state, abilities and arena errors are checked. As the hero is reused, anything a
 * cast leaves behind also disturbs the casts after it.
 */
namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>
/// Checks that the hero recovers when a skill of the sample game is interrupted. Covers every step of each cast, with the hero facing left and right.
/// </summary>
public sealed class SampleGameSkillInterruptionTests
{
    private const int BarklingMonsterId = 1001, StunBuffId = 1011;
    private const int NeverInterrupt = -1, MaxCastSteps = 400;

    /// <summary>
    /// The monsters interrupt the hero with these two skills. The grab box tags whom it hits as
    /// Prey, and the grab in frames 1 to 5 looks for that tag, so both names must match. A size of
    /// 99 spans the 14 units between enemy and hero at the start of a cast.
    /// </summary>
    private readonly SkillTestBattle _battle = new SkillTestBattle()
        .AddTimeline("Blow", 1, 1, "{ type: 'AttackBox', attackBoxes: { '0': { EffectID: 10101, Size: [99, 99, 99] } } }")
        .AddTimeline("Grab", 6, 6, """
            { type: 'AttackBox', attackBoxes: { '0': { EffectID: 10101, Size: [99, 99, 99], isSetGrabTag: true, grabTag: 'Prey' } } },
            { type: 'FrameGrab', op: 'GRAB_TOPOS', GrabLevel: 9, GrabSpeed: 9, grabNum: 0, isGrabTag: true, grabTag: 'Prey', startFrame: 1, endFrame: 5 }
            """)
        .AddSkill(SkillTestBattle.A, timeline: "Blow").AddSkill(SkillTestBattle.B, timeline: "Grab");

    public enum Interruption
    {
        None,
        Hit,
        Stun,
        Grab,
        Death,
    }

    [Theory]
    [InlineData(Interruption.None, ACTION_STATE.Skill)]
    [InlineData(Interruption.Hit, ACTION_STATE.Hurt)]
    [InlineData(Interruption.Stun, ACTION_STATE.Stun)]
    [InlineData(Interruption.Grab, ACTION_STATE.BeGrabbed)]
    [InlineData(Interruption.Death, ACTION_STATE.Dead)]
    public void HeroRecoversAfterInterruptedCast(Interruption interruption, ACTION_STATE expectedState)
    {
        int entries = 0;
        _battle.Hero.ActionStateController.AddStateCallback((entered, _) => entries += entered == expectedState ? 1 : 0);
        // Rows with ids from SkillTestBattle.A upwards are left out, and rows that share a
        // timeline are tested once.
        var skills = DataManager.GetContainer<SkillsConfig>().GetDatas().Values
            .Where(row => row.id < SkillTestBattle.A && !row.isQteSkill && !string.IsNullOrEmpty(row.skillActon)).DistinctBy(row => row.skillActon).ToList();
        foreach (var skill in skills)
        {
            foreach (bool facesLeft in (bool[])[false, true])
            {
                // If this cast takes 40 steps, the loop below interrupts at steps 0 to 39. For
                // None, this cast is the whole test.
                int steps = InterruptCastAndCheckRecovery(skill, facesLeft, Interruption.None, NeverInterrupt);
                for (int step = 0; step < steps && interruption != Interruption.None; step++)
                    InterruptCastAndCheckRecovery(skill, facesLeft, interruption, step);
            }
        }
        // Catches interruptions that have no effect, because the recovery checks alone would still
        // pass then.
        Assert.True(entries > skills.Count);
    }

    /// <summary>Casts a skill, interrupts it at the given step, and checks that the hero recovers. Returns the number of steps until the cast ended.</summary>
    private int InterruptCastAndCheckRecovery(SkillConfig row, bool facesLeft, Interruption interruption, int atStep)
    {
        var (hero, arena) = (_battle.Hero, _battle.Arena);
        hero.ForceSetPosition(new FVector3(15f, 0, 0), true);
        if (hero.GetFaceDirection() < 0 != facesLeft)
            hero.ChangeFaceDirection();
        BattleMonster dummy = arena.CreateMonster(BarklingMonsterId, facesLeft ? 13 : 17), enemy = arena.CreateMonster(BarklingMonsterId, 1, 4);
        arena.RunStepsUntil(() => enemy.GetCurActionStateId() == ACTION_STATE.Idle);
        string abilities = GetEnabledAbilities(hero);

        // Changes go to a clone because the row belongs to the shared table.
        var config = BattleHelper.DeepClone(row);
        (config.cost, config.costItem, config.summonMaxCount) = (null, null, 0);
        var skill = new BattleSkill(hero, config);
        _battle.SkillController.DoSkill(skill, null);
        string testCase = $"{row.skillActon}, {interruption} at step {atStep}";
        Assert.True(_battle.SkillController.IsInSkillState(), testCase);
        int steps = 0;
        // Both the timeline and the skill state must be over. Reaching the limit fails the
        // assertion below.
        for (; steps < MaxCastSteps && (_battle.CurrentTimelineName != "" || _battle.SkillController.IsInSkillState()); steps++)
        {
            if (steps == atStep)
                Interrupt(interruption, enemy);
            arena.RunSteps();
            skill.UpdateLogic(Arena.StepMs);
        }
        Assert.True(steps < MaxCastSteps, testCase);

        Recover(dummy, enemy);
        Assert.Equal((testCase, ACTION_STATE.Idle, abilities, ""), (testCase, _battle.State, GetEnabledAbilities(hero), string.Join('\n', arena.Errors)));
        return steps;
    }

    /// <summary>
    /// None would fall through to the grab, but it never gets here because its step of -1 matches
    /// no step.
    /// </summary>
    private void Interrupt(Interruption interruption, BattleMonster enemy)
    {
        if (interruption == Interruption.Death)
            _battle.Hero.ForceKill();
        else if (interruption == Interruption.Stun)
            BuffControl.TryAddBuff(StunBuffId, 0, 100, enemy, _battle.Hero, false, null);
        else
            enemy.FreeSingleSkillBySkillId((interruption == Interruption.Hit ? SkillTestBattle.A : SkillTestBattle.B) + 1);
    }

    /// <summary>
    /// The first ten steps let a late interruption take hold, as an Idle seen too early would end
    /// the wait. Dead ends it too, since Rebirth follows below. Buffs are removed before the last
    /// wait for Idle.
    /// </summary>
    private void Recover(params BattleMonster[] monsters)
    {
        var hero = _battle.Hero;
        _battle.Arena.RunSteps(10);
        _battle.Arena.RunStepsUntil(() => _battle.State is ACTION_STATE.Idle or ACTION_STATE.Dead);
        foreach (var monster in monsters)
            monster.ForceKill();
        _battle.Arena.RunStepsUntil(() => !monsters.Any(monster => monster.IsExist()));
        if (hero.IsDead())
            hero.Rebirth();
        hero.BuffController.ForceRemoveAllBuffs();
        hero.Attr.ChangeHp(hero.Attr.GetMaxHp(), 0, default, false, false, false);
        _battle.Arena.RunStepsUntil(() => _battle.State == ACTION_STATE.Idle);
    }

    private static string GetEnabledAbilities(BattleUnit unit) => string.Join(' ', Enum.GetValues<UNIT_ABILITY_TYPE>().Where(unit.StateController.HasAbility));
}
