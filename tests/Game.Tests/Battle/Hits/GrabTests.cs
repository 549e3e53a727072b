using static Frameward.Game.SkillFiles.CombatElements.SkillActionGrabOpTye;

namespace Frameward.Game.Tests.Battle.Hits;

public class GrabTests : Duel
{
    [Theory]
    [InlineData(NONE, 1, 12, 0, 1, ACTION_STATE.Idle)]
    [InlineData(GRAB_TOAREACENTER, 1, 12, 0, 0, ACTION_STATE.Idle)]
    [InlineData(GRAB_TOAERIAL, 1, 12, 2, 1, ACTION_STATE.Idle)]
    [InlineData(GRAB_TOPOS, 1, 11, 1.5f, 0, ACTION_STATE.Float)]
    [InlineData(GRAB_TOPOS, -1, 9, 1.5f, 0, ACTION_STATE.Float)]
    [InlineData(GRAB_TO_TAG_POS, 1, 15, 0, 2, ACTION_STATE.Idle)]
    [InlineData(GRAB_FOLLOWBIND, 1, 10, 2, 1, ACTION_STATE.Float)]
    public void AGrabTakesItsUnitWhereItsOperationSays(SkillActionGrabOpTye op, int facing, float x, float y, float z, ACTION_STATE after)
    {
        if (facing < 0)
            Attacker.ChangeFaceDirection();
        Target.SetPosition(new FVector3(12f, 0, 1), true);
        Play(Attacker, Grab(op), Target);
        Arena.Steps(18);

        Assert.Equal(ACTION_STATE.BeGrabbed, State);
        Assert.InRange(Target.GetPosition().Distance3D(new FVector3(x, y, z)), 0, 50);
        Arena.Steps(3);
        Assert.Equal((after, BattleActor.NoGrab), (State, Target.GrabLevel));
        StepsTo(ACTION_STATE.Idle);
        Assert.Empty(LostAbilities(Target));
        Assert.False(Target.IsAboveBirthY());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void ABindGrabJoinsTwoPointsOfTheTable(int facing)
    {
        Assets.AddSource(new MemorySource
        {
            ["Config/BindOffsets.json"] = """{ "Barkling": { "Bind_RWeapon": [1, 2, 0], "Bind_Chest": [0.25, 0.5, 0] } }""",
        }, first: true);
        if (facing < 0)
            Attacker.ChangeFaceDirection();
        Attacker.SetScale(FVector3.one * 2);
        Play(Attacker, Grab(GRAB_TOBIND), Target);
        Arena.Steps(18);
        Assert.Equal(new FVector3(10.25f + 2 * facing, 3.5f, 0), Target.GetPosition());
    }

    [Fact]
    public void AGrabToAPlaceTakesTheNearestFewAndThrowsThemDown()
    {
        BattleMonster far = Punch.Dummy(Arena, 14), near = Punch.Dummy(Arena, 11);
        int shakes = 0;
        near.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaBeGrabShake, (_, _) => shakes++);
        var grab = Grab(GRAB_TOPOS);
        (grab.grabNum, grab.GrabPoint) = (2, [1, -0.1f, 0]);
        Play(Attacker, grab, far, Target, near);
        Arena.Steps(21);
        Assert.Equal((ACTION_STATE.Lying, ACTION_STATE.Lying, ACTION_STATE.Idle, 1), (near.GetCurActionStateId(), State, far.GetCurActionStateId(), shakes));
    }

    [Theory]
    [InlineData(3, 5)]
    [InlineData(5, 5)]
    [InlineData(7, 7)]
    public void OnlyAStrongerGrabTakesAUnitOverAndTheAiComesBackAsItWas(int level, int holder)
    {
        var rival = Punch.Dummy(Arena, 14);
        Target.SetAiEnable(false);
        Play(Attacker, Grab(NONE, level: 5), Target);
        Arena.Steps(3);
        Play(rival, Grab(NONE, level), Target);
        Arena.Steps(3);
        Assert.Equal(holder, Target.GrabLevel);

        StepsTo(ACTION_STATE.Idle);
        Assert.Empty(LostAbilities(Target));
        Assert.False(Target.AIEnable);
    }

    [Theory]
    [InlineData(NONE)]
    [InlineData(GRAB_FOLLOWBIND)]
    public void ATalkAGrabAndADeathEachKeepAMonsterFromThinkingOnlyForTheirTime(SkillActionGrabOpTye op)
    {
        var battle = BattleMain.Instance.Battle!;
        Target.SetAiEnable(true);
        Play(Attacker, Grab(op), Target);
        Arena.Steps(3);
        battle.SetBattleFlow(BATTLE_FLOW_TYPE.Talking);
        StepsTo(ACTION_STATE.Idle);
        Assert.False(Target.AIEnable);

        Play(Attacker, Grab(op), Target);
        Arena.Steps(3);
        Assert.Equal(ACTION_STATE.BeGrabbed, State);
        battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        StepsTo(ACTION_STATE.Idle);
        Assert.True(Target.AIEnable);

        Play(Attacker, Grab(op), Target);
        Arena.Steps(3);
        Target.ForceKill();
        Arena.Scene.SetAllMonsterAiEnable(true);
        Assert.False(Target.AIEnable);
        StepsTo(ACTION_STATE.Dead);
        Target.Rebirth();
        Assert.True(Target.AIEnable);
    }

    [Theory]
    [InlineData(4, ACTION_STATE.Run)]
    [InlineData(19, ACTION_STATE.BeGrabbed)]
    public void AGrabLeavesAloneWhomAStrongerOneHasTaken(int end, ACTION_STATE then)
    {
        var grab = Grab(GRAB_TOAREACENTER);
        grab.isGrabTag = false;
        Play(Attacker, grab, Target);
        Arena.Steps(3);
        Attacker.SkillController.m_HurtTargetList.Clear(); // it strikes others now
        var stronger = Grab(NONE, level: 2);
        stronger.endFrame = end;
        Play(Punch.Dummy(Arena, 14), stronger, Target);
        Arena.Steps(8);
        Target.SetPosition(new FVector3(12f, 0, 1), true);
        Target.Move(new FFactor(90), true, false);
        Arena.Steps();
        Assert.Equal((then, 10_000), (State, Target.GetPosition().z));

        Attacker.SkillController.ForceBreak();
        Assert.Equal(then, State);
    }

    [Theory]
    [InlineData("break", ACTION_STATE.Idle)]
    [InlineData("caster dies", ACTION_STATE.Idle)]
    [InlineData("caster is removed", ACTION_STATE.Idle)]
    [InlineData("script", ACTION_STATE.Idle)]
    [InlineData("no HP", ACTION_STATE.Lying)]
    [InlineData("dead", ACTION_STATE.Dead)]
    public void NobodyStaysHeldOrStandsWithoutHp(string end, ACTION_STATE expected)
    {
        var grab = Grab(NONE);
        grab.isGrabTag = false;
        Play(Attacker, grab, Target);
        Arena.Steps(3);
        Assert.Equal(ACTION_STATE.BeGrabbed, State);
        Action ending = end switch
        {
            "caster dies" => Attacker.ForceKill,
            "caster is removed" => Attacker.ReadyRemove,
            "script" => Target.ActionStateController.GetCurState<BeGrabbedActionState>()!.ForceRelease,
            "no HP" => Target.ForceKill + new Action(Attacker.SkillController.ForceBreak),
            "dead" => (() => Target.Dead(false)) + new Action(Attacker.SkillController.ForceBreak),
            _ => Attacker.SkillController.ForceBreak,
        };
        ending();
        Arena.Steps();
        Assert.Equal(expected, State);
        Assert.True(Target.StateController.CanBePush());
    }

    [Theory]
    [InlineData("")]
    [InlineData("dies")]
    [InlineData("wakes, and is taken by another")]
    public void AUnitThatWasCarriedIntoAWallIsPutBack(string fate)
    {
        var grab = Grab(GRAB_TOPOS);
        grab.GrabPoint = [0, 0, 8];
        Play(Attacker, grab, Target);
        Arena.Steps(15);
        Assert.Equal(80_000, Target.GetPosition().z);
        if (fate == "dies")
            Target.Dead(false);
        if (fate.StartsWith("wakes"))
        {
            Target.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
            grab.GrabLevel = 2;
            Play(Punch.Dummy(Arena, 14), grab, Target);
            Arena.Steps(3);
            Assert.Equal(2, Target.GrabLevel);
            Arena.Steps(15);
        }
        Arena.Steps(6);
        Assert.InRange(Target.GetPosition().Distance3D(new FVector3(12f, 0, 0)), 0, 1000); // it may walk on
    }

    [Fact]
    public void HeldUnitsCanGoWithTheirCaster()
    {
        var grab = Grab(NONE);
        grab.isSyncCasterMove = true;
        Play(Attacker, grab, Target);
        Arena.Steps(3);
        Attacker.SetPosition(new FVector3(13f, 0, 1), true);
        Arena.Steps(3);
        Assert.Equal(new FVector3(15f, 0, 1), Target.GetPosition());
    }

    [Fact]
    public void AGrabThatHasHitNobodyBreaksItsSkill()
    {
        var grab = Grab(NONE);
        (grab.isEmptyBreak, grab.emptyBreakFrame) = (true, 3);
        Play(Attacker, grab);
        Assert.True(Arena.StepsUntil(() => !Attacker.SkillController.IsPlaySkillAction(), 5));
    }

    /// <summary>Holds for 21 steps; its curve goes from two units in front of the caster to two above it.</summary>
    private static SkillActionFrameGrabItem Grab(SkillActionGrabOpTye op, int level = 1) => new()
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

    private static void Play(BattleActor caster, SkillActionFrameGrabItem grab, params BattleActor[] hit)
    {
        caster.PlaySkillAction(new SkillActionData(new SkillActionDataBase { logicTotalFrame = 24, totalFrame = 24, elementList = [grab] }));
        caster.SetTagPos("pit", new FVector3(15f, 0, 2));
        caster.SkillController.m_HurtTargetList.AddRange(hit);
        foreach (var unit in hit)
            caster.SkillController.AddToGrabTag("held", unit.EntityIndex);
    }
}
