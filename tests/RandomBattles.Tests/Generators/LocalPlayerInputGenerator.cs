namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Simulates a local player who uses the stick and toggles auto-battle. Also makes monsters grab the player's hero from time to time.</summary>
public sealed class LocalPlayerInputGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Hand";

    private const int GrabDurationSteps = 20;

    private int _lastAutoFightToggleStep;

    public void AddContent(RandomBattleContent content, RandomSource random) { }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        if (random.RollPercentChance(4))
            BattleManager.Instance.ActorMove(new Vec2(random.NextInRange(-1, 1), random.NextInRange(-1, 1)));
        // Toggling auto-battle stops the hero for a step. The movement checks fail if this happens too often.
        if (random.RollPercentChance(2) && battle.Arena.StepCount - _lastAutoFightToggleStep > MovementChecker.DefaultMaxViolationSteps)
        {
            _lastAutoFightToggleStep = battle.Arena.StepCount;
            BattleManager.Instance.SetAutoFight(random.RollPercentChance(40));
        }
        if (random.RollPercentChance(1) && battle.ChooseLivingFighter(random) is BattleMonster monster && !monster.SkillController.IsInSkillAction())
            GrabHero(battle, random, monster, battle.Arena.Scene.MainActor!);
    }

    /// <summary>Makes a monster grab the hero. The grab can move the hero through walls, and the hero can die during the grab.</summary>
    private static void GrabHero(RandomBattleRun battle, RandomSource random, BattleMonster monster, BattleHero hero)
    {
        var grab = new SkillActionFrameGrabItem
        {
            op = random.Choose(SkillActionGrabOpTye.GRAB_TOPOS, SkillActionGrabOpTye.GRAB_TOAERIAL),
            GrabLevel = 9,
            GrabSpeed = 30,
            GrabPoint = [random.NextInRange(-8, 8), random.NextInRange(0, 1), random.NextInRange(-8, 8)],
            endFrame = GrabDurationSteps,
        };
        monster.PlaySkillAction(new SkillActionData(new SkillActionDataBase
        {
            logicTotalFrame = GrabDurationSteps,
            totalFrame = GrabDurationSteps,
            elementList = [grab]
        }));
        monster.SkillController.m_HurtTargetList.Add(hero);
        if (random.RollPercentChance(30))
            battle.Schedule(random.NextBelow(GrabDurationSteps), () => hero.ForceKill());
    }
}
