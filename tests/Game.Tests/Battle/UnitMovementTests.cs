/*
 * Checks how units walk, turn, jump, collide and pause in a simulated battle room that advances in
 * fixed steps of 32 ms. A typical test creates a monster, gives it an order, lets the room run
 * some steps and then compares position, side or recorded events. Positions are whole numbers with
 * 10000 to the metre, so a unit created at x = 3 reads 30000. xUnit builds a new instance of the
 * class for each test case, so the room and the event list start fresh.
 */
namespace Frameward.Game.Tests.Battle;

public class UnitMovementTests
{
    private readonly TestRoom _room = new();
    private readonly List<string> _events = [];

    /// <summary>
    /// Subscribes only once the unit exists, so events raised during its creation are not recorded.
    /// The names land in _events in the order they fire, and two units created by one test share
    /// that list.
    /// </summary>
    private BattleUnit CreateUnitAndRecordEvents(float x, float z)
    {
        var unit = _room.CreateMonster(x, z);
        foreach (var type in (BATTLE_UNIT_EVENT[])[BATTLE_UNIT_EVENT.OnMoveTop, BATTLE_UNIT_EVENT.OnHitGround, BATTLE_UNIT_EVENT.AfterChangeDirection])
            unit.EventDispatcher.AddListener(type, (_, _) => _events.Add(type.ToString()));
        return unit;
    }

    /// <summary>
    /// The float parameters select the constructor that takes metres. Written directly with
    /// integers, new FVector3(5, 0, 2) would pick the raw constructor and mean 0.0005 m and 0.0002
    /// m.
    /// </summary>
    private static FVector3 CreateVector(float x, float y, float z) => new(x, y, z);

    [Fact]
    public void UnitRunsForwardAfterInterruptedTurn()
    {
        var unit = _room.CreateMonster(5, 2);
        _room.RunSteps(2);
        // No step runs between these three calls, so the room never processes the turn to the left
        // on its own. Nothing of it may remain when the unit then runs to the right.
        unit.Move(new FFactor(-90, 1), true, false);
        unit.StopMove();
        unit.Move(new FFactor(90, 1), true, false);
        _room.RunSteps(5);
        Assert.True(unit.GetPosition().x > CreateVector(5, 0, 2).x);
        Assert.Equal(1, unit.GetFaceDirection());
    }

    [Theory]
    [InlineData(50)]
    [InlineData(-100)]
    public void SpeedChangeAppliesInNextStep(int percent)
    {
        var unit = _room.CreateMonster(3, 2);
        unit.Move(new FFactor(90, 1), true, false);
        _room.RunSteps(2);
        int normalDistance = MeasureStepDistance();
        const int extra = (int)BATTLE_ATTR_TYPE.Extra, speed = (int)BATTLE_EXTRA_ATTR.MoveSpeedRate;
        unit.Attr.Overlay(ATTR_OVERLAY_TYPE.RateAdd, extra, speed, new FFactor(percent, 100));
        // With a normal step of 960, a rate of 50 expects 960 * 150 / 100 = 1440 and a rate of
        // -100 expects 0. The margin of 2 absorbs integer rounding.
        Assert.InRange(MeasureStepDistance(), normalDistance * (100 + percent) / 100 - 2, normalDistance * (100 + percent) / 100 + 2);
        // Passing the same arguments as to Overlay takes the change back, and the very next step
        // must have its normal length again.
        unit.Attr.Discharge(ATTR_OVERLAY_TYPE.RateAdd, extra, speed, new FFactor(percent, 100));
        Assert.InRange(MeasureStepDistance(), normalDistance - 2, normalDistance + 2);

        // Each call advances the room by one step, so no two measurements cover the same movement.
        int MeasureStepDistance()
        {
            int from = unit.GetPosition().x;
            _room.RunSteps(1);
            return unit.GetPosition().x - from;
        }
    }

    /// <summary>
    /// C# uses only the low five bits of the shift count for an int, so 1 &lt;&lt; 33 and 1
    /// &lt;&lt; -31 both equal 1 &lt;&lt; 1. An unchecked number used in a bit mask would therefore
    /// hit the ability numbered 1.
    /// </summary>
    [Theory]
    [InlineData(33)]
    [InlineData(-31)]
    public void InvalidAbilityTypeIsIgnored(int number)
    {
        var states = CreateUnitAndRecordEvents(5, 2).StateController;
        states.SetAbilityEnable((UNIT_ABILITY_TYPE)number, false);
        states.SetDisableAbility((UNIT_ABILITY_TYPE)number, true);
        Assert.True(states.CanMove());
    }

    [Fact]
    public void RemovedUnitCannotBeAttacked()
    {
        BattleUnit attacker = CreateUnitAndRecordEvents(5, 2), target = CreateUnitAndRecordEvents(6, 2);
        // Shows that the attack is possible at this distance, so that the refusal below can be put
        // down to the removal.
        Assert.True(attacker.CanAttackTarget(target, HIT_OUTPUT_TYPE.DAMAGE));
        target.ReadyRemove();
        _room.RunSteps(2);
        Assert.False(attacker.CanAttackTarget(target, HIT_OUTPUT_TYPE.DAMAGE));
    }

    // The pillar covers the area from (9, 4) to (11, 6).
    [Theory]
    [InlineData(8.9f, 5f, 9.2f, 5.3f, 8.9f, 5.3f)] // into the left side of the pillar: slides along z
    [InlineData(10f, 3.9f, 10.3f, 4.2f, 10.3f, 3.9f)] // into the front of the pillar: slides along x
    [InlineData(8.9f, 3.9f, 8.8f, 3.8f, 8.8f, 3.8f)] // away from the pillar: not blocked
    [InlineData(0.6f, 0.6f, 0.2f, 0.2f, 0.6f, 0.6f)] // into a corner of the room: does not move
    public void UnitSlidesAlongWall(float x, float z, float toX, float toZ, float endX, float endZ)
    {
        var unit = CreateUnitAndRecordEvents(x, z);
        // Each axis is judged on its own. In the first case x = 9.2 would lie inside the pillar,
        // so x stays at 8.9 while z still advances to 5.3. In the corner both axes are blocked and
        // the start position remains.
        unit.SetPosition(CreateVector(toX, 0, toZ), false);
        Assert.Equal(CreateVector(endX, 0, endZ), unit.GetPosition());
    }

    // At a speed of 3 m/s, a unit moves 0.096 m per 32 ms step. Movement along z is scaled by 0.8.
    [Theory]
    [InlineData(90, true, false, 960, 0)]
    [InlineData(0, true, false, 0, 768)]
    [InlineData(-45, true, false, -679, 543)]
    [InlineData(90, false, true, -480, 0)] // walking is half as fast, and an escaping unit moves backwards
    public void MoveDistanceDependsOnDirectionAndMode(int heading, bool isRun, bool isEscape, int x, int z)
    {
        var unit = _room.CreateMonster(3, 5);
        // Heading 0 points along z and 90 along x, and this constructor takes thousandths. For
        // -45, x is 960 * sin(-45°) = -679 and z is 960 * cos(-45°) * 0.8 = 543, both rounded.
        unit.Move(new FFactor(heading * 1000), isRun, isEscape);
        unit.SetMoveSpeed(new FFactor(3000));
        // Updates the unit directly instead of running the room, so the result is the distance of
        // exactly one step.
        unit.UpdatePosition(TestRoom.Step);
        Assert.Equal(new FVector3(30000 + x, 0, 50000 + z), unit.GetPosition());
    }

    [Fact]
    public void OnlyForceSetPositionMovesUnitIntoWall()
    {
        var unit = CreateUnitAndRecordEvents(0.6f, 0.6f);
        unit.SetPosition(CreateVector(0.2f, 3, 0.2f), false);
        Assert.Equal(0, unit.GetPosition().y);

        // Skips the wall check that held the unit back above, but the requested height is still
        // not taken over: neither 3 nor -3 changes y from 0.
        unit.ForceSetPosition(CreateVector(0.2f, -3, 0.2f), false);
        Assert.Equal(CreateVector(0.2f, 0, 0.2f), unit.GetPosition());
    }

    [Fact]
    public void JumpReachesApexOnceAndLands()
    {
        var unit = CreateUnitAndRecordEvents(3, 5);
        unit.SetSpeedY(new FFactor(5000));
        unit.SetSpeedX(new FFactor(2000));

        // The initial speed is 5 units/s and the gravity is 20 units/s², so the unit reaches the apex after 250 ms and lands after 500 ms.
        _room.RunSteps(8);
        Assert.Equal(["OnMoveTop"], _events);
        int top = unit.GetPosition().y;
        // The ideal apex is 5² / (2 * 20) = 0.625 units, or 6250. Moving in whole steps can miss
        // it slightly, hence the range.
        Assert.InRange(top, 5000, 6300);

        _room.RunSteps(8);
        Assert.Equal(["OnMoveTop", "OnHitGround"], _events);
        Assert.Equal(0, unit.GetPosition().y);
        Assert.True(unit.GetPosition().x > 30000);
        Assert.Equal("0:1", unit.GetJumpSpeed().ToString());
    }

    [Fact]
    public void UnitInDropSceneStateFallsThroughFloor()
    {
        var unit = CreateUnitAndRecordEvents(3, 5);
        _room.RunSteps(1); // entering the first state resets the speed
        unit.StateController.SetState(UNIT_S_STATE.DropScene, false);
        unit.SetSpeedY(new FFactor(-1000));
        _room.RunSteps(20);
        // After 20 steps, or 640 ms, a constant speed of 1 unit/s would only reach -6400, so this
        // bound also requires that gravity keeps accelerating the unit.
        Assert.True(unit.GetPosition().y < -10000);
        Assert.Empty(_events);
    }

    [Theory]
    [InlineData(45, 90, 1)]
    [InlineData(200, 270, -1)]
    [InlineData(-90, 270, -1)]
    [InlineData(180, 90, 1)] // facing away from the camera: keeps its current side
    [InlineData(720, 90, 1)]
    public void RotationSnapsToLeftOrRight(int heading, int side, int direction)
    {
        var unit = CreateUnitAndRecordEvents(3, 5);
        // The integers are raw values with 10000 to the degree. The 70 on the x axis has to pass
        // through unchanged, since only the heading snaps.
        unit.SetRotation(new FVector3(70, heading * 10000, 0), true);
        Assert.Equal(new FVector3(70, side * 10000, 0), unit.GetRotation());
        Assert.Equal(direction, unit.GetFaceDirection());
        Assert.Equal(new FVector3(direction * 10000, 0, 0), unit.GetFoward());
        // The angle keeps the requested heading, neither snapped nor wrapped: -90 stays -90 and
        // 720 stays 720.
        Assert.Equal(heading, unit.Angle.integer);
        // A new unit faces right, so the event is expected only in the cases that turn it to the
        // left.
        Assert.Equal(direction < 0 ? ["AfterChangeDirection"] : [], _events);
    }

    [Fact]
    public void DeferredRotationWaitsUntilUnitCanTurn()
    {
        var unit = CreateUnitAndRecordEvents(3, 5);
        // The 0f selects the constructor that takes degrees; with three integers, 270 would mean
        // 0.027 degrees. Passing false leaves the turn pending until a step carries it out.
        unit.SetRotation(new FVector3(0f, 270, 0), false);
        Assert.Equal(1, unit.GetFaceDirection());

        unit.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, false);
        _room.RunSteps(1);
        Assert.Equal(1, unit.GetFaceDirection());

        unit.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, true);
        // SetRotation is not called again, so the turn in the next step comes from the request
        // that was held back.
        unit.SetMoveDirty(true);
        _room.RunSteps(1);
        Assert.Equal(-1, unit.GetFaceDirection());
    }

    [Fact]
    public void HitStopIsRoundedUpToWholeSteps()
    {
        var unit = CreateUnitAndRecordEvents(3, 5);
        // An interval of 1 ms fires in every step that is not paused, so the silence shows how
        // long the pause lasts: 66 ms is more than two steps (64 ms) and less than three (96 ms).
        unit.TimerController.AddLoopTimer("Pulse", 1, _ => _events.Add("pulse"));
        unit.PauseFrame(2); // 2 frames of 33 ms end during the third step
        _room.RunSteps(3);
        Assert.Empty(_events);
        _room.RunSteps(1);
        Assert.Equal(["pulse"], _events);
    }
}
