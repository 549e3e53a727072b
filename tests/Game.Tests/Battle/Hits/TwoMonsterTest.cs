namespace Frameward.Game.Tests.Battle.Hits;

/// <summary>Base class for tests with two monsters that face each other: an attacker at x = 10 and its target at x = 12.</summary>
public abstract class TwoMonsterTest
{
    protected TwoMonsterTest()
    {
        Attacker = TestHit.CreateDummy(Arena, 10);
        Attacker.ChangeFaceDirection();
        Attacker.SetCamp(UNIT_CAMP.Hero);
        Target = TestHit.CreateDummy(Arena, 12);
    }

    protected Arena Arena { get; } = new();
    protected BattleMonster Attacker { get; }
    protected BattleMonster Target { get; }
    protected ACTION_STATE State => Target.GetCurActionStateId();

    protected static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    protected void ApplyHit(TestHit punch) => punch.Apply(Attacker, Target);

    /// <summary>Runs the battle until the target enters the given state, and returns the number of steps.</summary>
    protected int RunUntilStateAndCountSteps(ACTION_STATE state)
    {
        int before = Arena.StepCount;
        Assert.True(Arena.RunStepsUntil(() => State == state, 400), $"expected {state}, but the target is still in {State}");
        return Arena.StepCount - before;
    }

    protected static void AddAttributeBonus(BattleActor actor, BATTLE_HIGH_ATTR attribute, int thousandths) =>
        actor.UnitData.Attr!.OverlayFix(BATTLE_ATTR_TYPE.HighAttr, (int)attribute, new FFactor(thousandths));

    protected static void AddBuff(BattleActor actor, BUFF_TYPE type, int time, params object?[] args) =>
        Assert.NotEqual(0, BuffControl.TryAddBuff(1000 + (int)type, 0, time, actor, actor, false, args)); // the sample content uses these buff ids

    /// <summary>Waits until the actor's wake-up protection has ended, and returns the actor's disabled abilities.</summary>
    protected UNIT_ABILITY_TYPE[] RunStepsAndGetDisabledAbilities(BattleActor actor)
    {
        Arena.RunSteps(40);
        return [.. Enum.GetValues<UNIT_ABILITY_TYPE>().Where(ability => !actor.StateController.HasAbility(ability))];
    }
}
