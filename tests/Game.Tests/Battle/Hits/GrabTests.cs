using static Frameward.Game.SkillFiles.CombatElements.SkillActionGrabOpTye;

namespace Frameward.Game.Tests.Battle.Hits;

public class GrabTests : TwoMonsterTest
{
    [Theory]
    [InlineData(NONE, 1, 12, 0, 1, ACTION_STATE.Idle)]
    [InlineData(GRAB_TOAREACENTER, 1, 12, 0, 0, ACTION_STATE.Idle)]
    [InlineData(GRAB_TOAERIAL, 1, 12, 2, 1, ACTION_STATE.Idle)]
    [InlineData(GRAB_TOPOS, 1, 11, 1.5f, 0, ACTION_STATE.Float)]
    [InlineData(GRAB_TOPOS, -1, 9, 1.5f, 0, ACTION_STATE.Float)]
    [InlineData(GRAB_TO_TAG_POS, 1, 15, 0, 2, ACTION_STATE.Idle)]
    [InlineData(GRAB_FOLLOWBIND, 1, 10, 2, 1, ACTION_STATE.Float)]
    public void GrabMovesTargetAsConfigured(SkillActionGrabOpTye op, int facing, float x, float y, float z, ACTION_STATE stateAfterGrab)
    {
        if (facing < 0)
            Attacker.ChangeFaceDirection();
        Target.SetPosition(new FVector3(12f, 0, 1), true);
        PerformGrab(Attacker, CreateGrab(op), Target);
        Arena.RunSteps(18);

        Assert.Equal(ACTION_STATE.BeGrabbed, State);
        Assert.InRange(Target.GetPosition().Distance3D(new FVector3(x, y, z)), 0, 50);
        Arena.RunSteps(3);
        Assert.Equal((stateAfterGrab, BattleActor.NoGrabLevel), (State, Target.GrabLevel));
        RunUntilStateAndCountSteps(ACTION_STATE.Idle);
        Assert.Empty(RunStepsAndGetDisabledAbilities(Target));
        Assert.False(Target.IsAboveBirthY());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void GrabAlignsAttachPointsOfBothUnits(int facing)
    {
        Assets.AddSource(new MemorySource
        {
            ["Config/BindOffsets.json"] = """{ "Barkling": { "Bind_RWeapon": [1, 2, 0], "Bind_Chest": [0.25, 0.5, 0] } }""",
        }, first: true);
        if (facing < 0)
            Attacker.ChangeFaceDirection();
        Attacker.SetScale(FVector3.one * 2);
        PerformGrab(Attacker, CreateGrab(GRAB_TOBIND), Target);
        Arena.RunSteps(18);
        Assert.Equal(new FVector3(10.25f + 2 * facing, 3.5f, 0), Target.GetPosition());
    }

    [Fact]
    public void GrabCurveCanStartAtCaster()
    {
        var grab = CreateGrab(GRAB_FOLLOWBIND);
        grab.GrabCurve = [[0, 0, 0], [1, 0, 0], [1, 2, 0]];
        PerformGrab(Attacker, grab, Target);
        Arena.RunSteps(18);
        Assert.True(Target.GetPosition().y > 10_000);
    }

    [Fact]
    public void UnitThatIsGrabbedAgainReachesTargetPositionAgain()
    {
        int shakes = 0;
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaBeGrabShake, (_, _) => shakes++);
        var grab = CreateGrab(GRAB_TOPOS);
        grab.GrabPoint = [1, 0, 0];
        PerformGrab(Attacker, grab, Target);
        Arena.RunSteps(8);
        Target.ActionStateController.GetCurState<BeGrabbedActionState>()!.ForceRelease();
        Target.SetPosition(new FVector3(13f, 0, 0), true);
        Arena.RunSteps(8);
        Assert.Equal((2, new FVector3(11f, 0, 0)), (shakes, Target.GetPosition()));
    }

    [Fact]
    public void GrabToPositionAffectsNearestUnitsUpToLimit()
    {
        BattleMonster far = TestHit.CreateDummy(Arena, 14), near = TestHit.CreateDummy(Arena, 11);
        int shakes = 0;
        near.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaBeGrabShake, (_, _) => shakes++);
        var grab = CreateGrab(GRAB_TOPOS);
        (grab.grabNum, grab.GrabPoint) = (2, [1, -0.1f, 0]);
        PerformGrab(Attacker, grab, far, Target, near);
        Arena.RunSteps(21);
        Assert.Equal((ACTION_STATE.Lying, ACTION_STATE.Lying, ACTION_STATE.Idle, 1), (near.GetCurActionStateId(), State, far.GetCurActionStateId(), shakes));
    }

    [Theory]
    [InlineData(3, 5)]
    [InlineData(5, 5)]
    [InlineData(7, 7)]
    public void OnlyStrongerGrabTakesOverTarget(int level, int expectedLevel)
    {
        var rival = TestHit.CreateDummy(Arena, 14);
        Target.SetAiEnable(false);
        PerformGrab(Attacker, CreateGrab(NONE, level: 5), Target);
        Arena.RunSteps(3);
        PerformGrab(rival, CreateGrab(NONE, level), Target);
        Arena.RunSteps(3);
        Assert.Equal(expectedLevel, Target.GrabLevel);

        RunUntilStateAndCountSteps(ACTION_STATE.Idle);
        Assert.Empty(RunStepsAndGetDisabledAbilities(Target));
        Assert.False(Target.AIEnable);
    }

    [Theory]
    [InlineData(NONE)]
    [InlineData(GRAB_FOLLOWBIND)]
    public void DialogueOrDeathKeepsAiDisabledAfterGrab(SkillActionGrabOpTye op)
    {
        var battle = BattleMain.Instance.Battle!;
        Target.SetAiEnable(true);
        PerformGrab(Attacker, CreateGrab(op), Target);
        Arena.RunSteps(3);
        battle.SetBattleFlow(BATTLE_FLOW_TYPE.Talking);
        RunUntilStateAndCountSteps(ACTION_STATE.Idle);
        Assert.False(Target.AIEnable);

        PerformGrab(Attacker, CreateGrab(op), Target);
        Arena.RunSteps(3);
        Assert.Equal(ACTION_STATE.BeGrabbed, State);
        battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        RunUntilStateAndCountSteps(ACTION_STATE.Idle);
        Assert.True(Target.AIEnable);

        PerformGrab(Attacker, CreateGrab(op), Target);
        Arena.RunSteps(3);
        Target.ForceKill();
        Arena.Scene.SetAllMonsterAiEnable(true);
        Assert.False(Target.AIEnable);
        RunUntilStateAndCountSteps(ACTION_STATE.Dead);
        Target.Rebirth();
        Assert.True(Target.AIEnable);
    }

    [Theory]
    [InlineData(4, ACTION_STATE.Run)]
    [InlineData(19, ACTION_STATE.BeGrabbed)]
    public void WeakerGrabIgnoresTargetTakenByStrongerGrab(int end, ACTION_STATE expectedState)
    {
        var grab = CreateGrab(GRAB_TOAREACENTER);
        grab.isGrabTag = false;
        PerformGrab(Attacker, grab, Target);
        Arena.RunSteps(3);
        Attacker.SkillController.m_HurtTargetList.Clear(); // the attacker hits other units now
        var stronger = CreateGrab(NONE, level: 2);
        stronger.endFrame = end;
        PerformGrab(TestHit.CreateDummy(Arena, 14), stronger, Target);
        Arena.RunSteps(8);
        Target.SetPosition(new FVector3(12f, 0, 1), true);
        Target.Move(new FFactor(90), true, false);
        Arena.RunSteps();
        Assert.Equal((expectedState, 10_000), (State, Target.GetPosition().z));

        Attacker.SkillController.ForceBreak();
        Assert.Equal(expectedState, State);
    }

    [Theory]
    [InlineData("break", ACTION_STATE.Idle)]
    [InlineData("caster dies", ACTION_STATE.Idle)]
    [InlineData("caster is removed", ACTION_STATE.Idle)]
    [InlineData("script", ACTION_STATE.Idle)]
    [InlineData("no HP", ACTION_STATE.Lying)]
    [InlineData("dead", ACTION_STATE.Dead)]
    public void InterruptedGrabReleasesTarget(string end, ACTION_STATE expected)
    {
        var grab = CreateGrab(NONE);
        grab.isGrabTag = false;
        PerformGrab(Attacker, grab, Target);
        Arena.RunSteps(3);
        Assert.Equal(ACTION_STATE.BeGrabbed, State);
        Action ending = end switch
        {
            "caster dies" => () => Attacker.ForceKill(),
            "caster is removed" => Attacker.ReadyRemove,
            "script" => Target.ActionStateController.GetCurState<BeGrabbedActionState>()!.ForceRelease,
            "no HP" => (() => Target.ForceKill()) + new Action(Attacker.SkillController.ForceBreak),
            "dead" => (() => Target.Dead(false)) + new Action(Attacker.SkillController.ForceBreak),
            _ => Attacker.SkillController.ForceBreak,
        };
        ending();
        Arena.RunSteps();
        Assert.Equal(expected, State);
        Assert.True(Target.StateController.CanBePush());
    }

    [Theory]
    [InlineData("")]
    [InlineData("dies")]
    [InlineData("is released, and grabbed by another unit")]
    public void UnitPulledIntoWallReturnsToStartPosition(string interruption)
    {
        var grab = CreateGrab(GRAB_TOPOS);
        grab.GrabPoint = [0, 0, 8];
        PerformGrab(Attacker, grab, Target);
        Arena.RunSteps(15);
        Assert.Equal(80_000, Target.GetPosition().z);
        if (interruption == "dies")
            Target.Dead(false);
        if (interruption.StartsWith("is released"))
        {
            Target.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
            grab.GrabLevel = 2;
            PerformGrab(TestHit.CreateDummy(Arena, 14), grab, Target);
            Arena.RunSteps(3);
            Assert.Equal(2, Target.GrabLevel);
            Arena.RunSteps(15);
        }
        Arena.RunSteps(6);
        Assert.InRange(Target.GetPosition().Distance3D(new FVector3(12f, 0, 0)), 0, 1000); // the unit may have started to walk
    }

    [Fact]
    public void UnitThatDiesInGrabStaysOnGround()
    {
        PerformGrab(Attacker, CreateGrab(GRAB_TOAERIAL), Target);
        Arena.RunSteps(8);
        Assert.True(Target.IsAboveBirthY());
        Target.Dead(false);
        for (int step = 0; step < 15; step++)
        {
            Arena.RunSteps();
            Assert.False(Target.IsAboveBirthY());
        }
    }

    [Fact]
    public void GrabbedUnitFollowsCasterMovement()
    {
        var grab = CreateGrab(NONE);
        grab.isSyncCasterMove = true;
        PerformGrab(Attacker, grab, Target);
        Arena.RunSteps(3);
        Attacker.SetPosition(new FVector3(13f, 0, 1), true);
        Arena.RunSteps(3);
        Assert.Equal(new FVector3(15f, 0, 1), Target.GetPosition());
    }

    [Fact]
    public void MissedGrabInterruptsSkill()
    {
        var grab = CreateGrab(NONE);
        (grab.isEmptyBreak, grab.emptyBreakFrame) = (true, 3);
        PerformGrab(Attacker, grab);
        Assert.True(Arena.RunStepsUntil(() => !Attacker.SkillController.IsPlaySkillAction(), 5));
    }

    /// <summary>Creates a grab that lasts 21 steps, with a movement curve from 1 m in front of the caster to 1 m above the caster.</summary>
    private static SkillActionFrameGrabItem CreateGrab(SkillActionGrabOpTye op, int level = 1) => new()
    {
        op = op,
        GrabLevel = level,
        endFrame = 19,
        GrabSpeed = 30,
        isGrabTag = true,
        grabTag = "held",
        GrabHeight = 2,
        GrabPoint = [1, 1.5f, 0],
        grabToTag = "pit",
        GrabBind = AttachPoint.Bind_RWeapon,
        GrabedBind = AttachPoint.Bind_Chest,
        GrabCurveStart = 0,
        GrabCurveEnd = 2,
        GrabCurve = [[1, 0, 0], [1, 1, 0], [0, 1, 0]],
    };

    private static void PerformGrab(BattleActor caster, SkillActionFrameGrabItem grab, params BattleActor[] hitUnits)
    {
        caster.PlaySkillAction(new SkillActionData(new SkillActionDataBase { logicTotalFrame = 24, totalFrame = 24, elementList = [grab] }));
        caster.SetTagPos("pit", new FVector3(15f, 0, 2));
        caster.SkillController.m_HurtTargetList.AddRange(hitUnits);
        foreach (var unit in hitUnits)
            caster.SkillController.AddToGrabTag("held", unit.EntityIndex);
    }
}
