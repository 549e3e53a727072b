using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.States.Motions;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Units;
using Frameward.Numbers;

namespace Frameward.Game.Tests.Battle;

public class ActionStateTests
{
    private readonly TestRoom room = new();
    private readonly BattleMonster unit;
    private readonly List<string> events = [];

    public ActionStateTests()
    {
        unit = room.Monster(3, 5);
        Listen(BATTLE_UNIT_EVENT.OnLuaExitActionState, "-");
        Listen(BATTLE_UNIT_EVENT.OnLuaEnterActionState, "+");
    }

    private ActorActionStateControl States => unit.ActionStateController;

    private void Listen(BATTLE_UNIT_EVENT type, string mark) =>
        unit.EventDispatcher.AddListener(type, (_, args) => events.Add(mark + (ACTION_STATE)args[0].Int));

    [Fact]
    public void AUnitRestsWalksAndRunsAsItIsTold()
    {
        room.Steps(1);
        events.Clear();
        unit.Move(new FFactor(90), false, false);
        room.Steps(2);
        unit.Move(new FFactor(90), true, false);
        unit.SetMoveDirty(true);
        room.Steps(1);
        unit.StopMove();
        room.Steps(1);
        Assert.Equal(["-Idle", "+Walk", "-Walk", "+Run", "-Run", "+Idle"], events);
    }

    [Theory]
    [InlineData(ACTION_STATE.Skill, ACTION_STATE.Skill, false, "")]
    [InlineData(ACTION_STATE.Hurt, ACTION_STATE.Hurt, false, "-Hurt +Hurt")]
    [InlineData(ACTION_STATE.Float, ACTION_STATE.Walk, true, "")]
    [InlineData(ACTION_STATE.Float, ACTION_STATE.Walk, false, "-Float +Walk")]
    [InlineData(ACTION_STATE.Idle, ACTION_STATE.Idle, true, "-Idle +Idle")]
    [InlineData(ACTION_STATE.Idle, ACTION_STATE.Controlled, true, "")]
    public void AStateIsEnteredAgainOnlyWhereThatMeansSomething(ACTION_STATE from, ACTION_STATE to, bool isCheck, string expected)
    {
        room.Steps(1);
        States.EnterState(from, [], false);
        events.Clear();
        States.EnterState(to, [], isCheck);
        Assert.Equal(expected, string.Join(' ', events));
    }

    [Fact]
    public void AnIdleThatAlreadyPlaysIsNotBegunAgain()
    {
        room.Steps(1);
        events.Clear();
        States.EnterState(ACTION_STATE.Idle, ["action_idle"], true);
        Assert.Empty(events);
        States.EnterState(ACTION_STATE.Idle, ["action_win"], true);
        Assert.Equal("action_win", unit.AniController.CurStateAniName);
    }

    [Fact]
    public void AJumpPassesThroughTheAirAndGoesOnWalking()
    {
        room.Steps(1);
        unit.Move(new FFactor(90), true, false);
        room.Steps(1);
        events.Clear();
        unit.SetSpeedY(new FFactor(5000));
        room.Steps(1);
        States.EnterState(ACTION_STATE.Air, [], true);
        room.Steps(20);
        Assert.Equal(["-Run", "+Air", "-Air", "+Idle", "-Idle", "+Run"], events);
        Assert.Equal(0, unit.GetPosition().y);
    }

    [Fact]
    public void ALandingCountsAsAnIdleFromItsFirstStep()
    {
        unit.SetSpeedY(new FFactor(5000));
        States.EnterState(ACTION_STATE.Air, [], true);
        do room.Steps(1);
        while (unit.IsAboveBirthY());
        Assert.Equal("action_idle", unit.AniController.CurStateAniName);
    }

    [Fact]
    public void AbilitiesComeBackWhenEverybodyHasGivenThemBack()
    {
        room.Steps(1);
        unit.Move(new FFactor(90), true, false);
        var abilities = unit.StateController;
        abilities.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        Assert.False(unit.IsWillMove());
        abilities.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        abilities.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
        Assert.False(abilities.CanMove());
        abilities.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
        Assert.True(abilities.CanMove());
        abilities.SetDisableAbility(UNIT_ABILITY_TYPE.Move, true);
        Assert.False(abilities.CanMove());
    }

    [Fact]
    public void AClipThatIsMissingLastsASecondAndTellsItsEndOnce()
    {
        int ended = 0;
        unit.AniController.PlayAnim("action_attack", "no/such/clip", () => ended++);
        for (int i = 0; i < 31; i++) unit.AniController.Update(TestRoom.Step);
        Assert.Equal(0, ended);
        for (int i = 0; i < 40; i++) unit.AniController.Update(TestRoom.Step);
        Assert.Equal(1, ended);
        unit.AniController.PlayAnim("action_death", 2);
        Assert.Equal(1, unit.AniController.Speed);
    }

    [Theory]
    [InlineData(96, 3, 2)] // three steps of a third each
    [InlineData(100, 4, 2)] // the last step is cut off at the target
    [InlineData(320, 10, 8)] // the pillar is in the way, at 9
    public void ADashEndsAtItsTargetOrAtTheWall(int duration, int steps, int distance)
    {
        int finished = 0, step = 0;
        var from = unit.GetPosition();
        var dash = MotionMoveTo.Create(unit, duration, from, from + new FVector3(distance * 10000, 0, 0), false);
        dash.SetFinishCallback(() => finished = step);
        unit.MotionController.RunMotion(dash);
        for (step = 1; step <= 12; step++) unit.MotionController.Update(TestRoom.Step);
        Assert.Equal(steps, finished);
        int end = Math.Min(30000 + distance * 10000, 90000);
        Assert.InRange(unit.GetPosition().x, end - 1000, end);
    }

    [Theory]
    [InlineData(89500, 40600, 90100, 40100)] // round the corner of the pillar, which begins at (9, 4)
    [InlineData(90500, 50000, 2000, 50000)] // out of the pillar into the wall
    public void ABlockedDashFindsNoWayOfItsOwn(int x, int z, int toX, int toZ)
    {
        var from = new FVector3(x, 0, z);
        unit.ForceSetPosition(from, false);
        var dash = MotionMoveTo.Create(unit, TestRoom.Step, from, new FVector3(toX, 0, toZ), false);
        unit.MotionController.RunMotion(dash);
        unit.MotionController.Update(TestRoom.Step);
        Assert.Equal(from, unit.GetPosition());
    }

    [Theory]
    [InlineData("born", 4)] // 100 ms
    [InlineData("", 0)]
    public void ANewMonsterCannotBeHitWhileItShowsItself(string birthAnim, int steps)
    {
        var monster = Monster(new MonsterConfig { birthAnim = birthAnim, birthAniPlayTime = 100 });
        int born = 0;
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnBirthFinish, (_, _) => born++);
        if (birthAnim == "") monster.ActionStateController.EnterState(ACTION_STATE.Birth, [], true); // only one with a clip begins there
        for (int i = 0; i < steps; i++)
        {
            Assert.Equal((ACTION_STATE.Birth, false, 0), (monster.GetCurActionStateId(), monster.StateController.CanBeHit(), born));
            room.Steps(1);
        }
        Assert.Equal((ACTION_STATE.Idle, true, 1), (monster.GetCurActionStateId(), monster.StateController.CanBeHit(), born));
    }

    [Fact]
    public void ClipsOfBackwardStepsRunBackwards()
    {
        var monster = Monster(new MonsterConfig { moveAniSpeed = 1.5f });
        monster.ActionStateController.EnterState(ACTION_STATE.Run, [true], true);
        Assert.Equal(-1.5f, monster.AniController.Speed);
        monster.ActionStateController.EnterState(ACTION_STATE.Walk, [true], true);
        Assert.Equal(-1, monster.AniController.Speed);
        monster.ActionStateController.EnterState(ACTION_STATE.Walk, [false], true);
        Assert.Equal(1, monster.AniController.Speed);
    }

    [Theory]
    [InlineData(100, false, 4)]
    [InlineData(100, true, 0)]
    [InlineData(0, false, 0)]
    public void ABodyIsHandedOnWhenItsDeathHasPlayed(int deadPlayTime, bool ignoreAnimation, int steps)
    {
        var monster = Monster(new MonsterConfig { deadPlayTime = deadPlayTime });
        using var display = new EnemyDisplay();
        monster.Dead(ignoreAnimation);
        for (int i = 0; i < steps; i++)
        {
            Assert.Empty(display.Removed);
            room.Steps(1);
        }
        Assert.Equal([monster.EntityIndex], display.Removed);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARebirthCallsOffTheEndOfTheDeathBeforeIt(bool diesAgain)
    {
        var monster = Monster(new MonsterConfig { deadPlayTime = 100 });
        using var display = new EnemyDisplay();
        monster.Dead(false);
        room.Steps(2);
        monster.Rebirth();
        if (diesAgain) monster.Dead(true);
        room.Steps(5);
        Assert.Equal(diesAgain ? 1 : 0, display.Removed.Count);
    }

    [Fact]
    public void WhoBeginsWithoutHpIsHandedOnLikeAnyBody()
    {
        using var display = new EnemyDisplay();
        var hero = room.Hero();
        hero.StartStateId = ACTION_STATE.Dead;
        room.Steps(48); // the first step, then 1500 ms
        Assert.Equal([hero.EntityIndex], display.Removed);
    }

    private sealed class EnemyDisplay : IBattleUIOrnament, IDisposable
    {
        public readonly List<int> Removed = [];

        public EnemyDisplay() => BattleView.Install(this, BattleView.Camera, BattleView.Effects, BattleView.Views, BattleView.Units);

        public void Dispose() => BattleView.Uninstall();

        void IBattleUIOrnament.RemoveEnemy(int id) => Removed.Add(id);
    }

    private BattleMonster Monster(MonsterConfig config)
    {
        (config.id, config.attrId, config.weight, config.scale, config.camp) = (1, 1, 1000, 1, 1);
        return room.Scene.CreateMonster(new LevelMonsterData(config), null, new FVector3(3f, 0, 5), FVector3.zero, false);
    }
}
