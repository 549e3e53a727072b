namespace Frameward.Trials.Tests.Themes;

/// <summary>The player of this client, who holds the stick and switches the agent on and off, and monsters that carry his hero away.</summary>
public sealed class Hand : ITheme
{
    private const int GrabSteps = 20;

    private int _switched;

    public void Write(TrialContent content, RandomSource dice) { }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (dice.Percent(4))
            BattleManager.Instance.ActorMove(new Vec2(dice.Between(-1, 1), dice.Between(-1, 1)));
        // Each switch stops the hero for a step, and nobody throws it several times a second.
        if (dice.Percent(2) && battle.Arena.StepsRun - _switched > Strides.Few)
        {
            _switched = battle.Arena.StepsRun;
            BattleManager.Instance.SetAutoFight(dice.Percent(40));
        }
        if (dice.Percent(1) && battle.AnyFighter(dice) is BattleMonster monster && !monster.SkillController.IsInSkillAction())
            CarryAway(battle, dice, monster, battle.Arena.Scene.MainActor!);
    }

    /// <summary>Also through walls, and at times to death.</summary>
    private static void CarryAway(TrialBattle battle, RandomSource dice, BattleMonster monster, BattleHero hero)
    {
        var grab = new SkillActionFrameGrabItem
        {
            op = dice.OneOf(SkillActionGrabOpTye.GRAB_TOPOS, SkillActionGrabOpTye.GRAB_TOAERIAL),
            GrabLevel = 9,
            GrabSpeed = 30,
            GrabPoint = [dice.Between(-8, 8), dice.Between(0, 1), dice.Between(-8, 8)],
            endFrame = GrabSteps,
        };
        monster.PlaySkillAction(new SkillActionData(new SkillActionDataBase { logicTotalFrame = GrabSteps, totalFrame = GrabSteps, elementList = [grab] }));
        monster.SkillController.m_HurtTargetList.Add(hero);
        if (dice.Percent(30))
            battle.Later(dice.Below(GrabSteps), hero.ForceKill);
    }
}
