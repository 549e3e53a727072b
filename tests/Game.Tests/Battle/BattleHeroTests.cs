/*
 * Covers the hero's reaction to input, AI hand-over, starting HP and the change of rooms.
 * MoveByDir acts at once when its second argument is false; with true the input goes through frame
 * sync and needs a battle update to arrive. Tests that steer by stick first make their room the
 * current scene. Sync and player managers are singletons shared between tests, so they are
 * disposed after each one.
 */
namespace Frameward.Game.Tests.Battle;

public class BattleHeroTests : IDisposable
{
    private readonly TestRoom _room = new();

    /// <summary>
    /// xUnit creates a new instance for each test case and disposes it afterwards, so players and
    /// queued input do not leak into the next case.
    /// </summary>
    public void Dispose()
    {
        FrameSyncMgr.Instance.Dispose();
        BattlePlayerManager.Instance.Dispose();
    }

    /// <summary>
    /// Headings are measured from the z axis towards x, so (1, 0) is 90 degrees. The hero stores
    /// thousandths of a degree.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 90)]
    [InlineData(-1, 1, -45)]
    [InlineData(0, -1, 180)]
    public void StickDirectionSetsMoveAngle(float x, float z, int heading)
    {
        _room.SetAsCurrentScene();
        var hero = _room.CreateHero();
        hero.MoveByDir(new Vec2(x, z), false);
        Assert.True(hero.IsWillMove());
        Assert.Equal(new FFactor(heading * 1000), hero.Angle);

        // With movement reversed, half a turn is added: the stick at (1, 1) means 45 degrees, and
        // the hero heads for 225.
        hero.SetMovePositive(false);
        hero.MoveByDir(new Vec2(1, 1), false);
        Assert.Equal(new FFactor(225000), hero.Angle);

        hero.MoveByDir(Vec2.Zero, false);
        Assert.False(hero.IsWillMove());
    }

    /// <summary>
    /// In both rows the stick repeats a direction the hero has already been given, before or during
    /// the block. Ignoring unchanged input would leave the hero standing.
    /// </summary>
    [Theory]
    [InlineData(0, 1)] // stick released while rooted
    [InlineData(-1, -1)] // stick already pointing in the new direction
    public void HeroFollowsStickAfterMovementIsRestored(float directionWhileRooted, float nextDirection)
    {
        _room.SetAsCurrentScene();
        var hero = _room.CreateHero();
        hero.MoveByDir(new Vec2(1, 0), false);
        SetCanMove(false);
        hero.MoveByDir(new Vec2(directionWhileRooted, 0), false);
        Assert.False(hero.IsWillMove());
        SetCanMove(true);
        hero.MoveByDir(new Vec2(nextDirection, 0), false);
        Assert.True(hero.IsWillMove());

        void SetCanMove(bool canMove)
        {
            hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, canMove);
            hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, canMove);
        }
    }

    [Fact]
    public void JoystickInputTakesEffectInNextStep()
    {
        _room.SetAsCurrentScene();
        var hero = _room.CreateHero(seat: 1);
        BattlePlayerManager.Instance.CreatePlayer(hero.PlayerData!).Hero = hero;
        var battle = BattleMain.Instance.Battle!;
        // The player must own the hero and the battle flow must have reached Battle before an
        // update can deliver stick input.
        battle.Init(BATTLE_TYPE.PVE, FRAMESYNC_MODE.LocalFrameSync, null);
        battle.PrepareStart();
        battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);

        hero.MoveByDir(new Vec2(-1, 0), true);
        Assert.False(hero.IsWillMove());
        battle.Update(TestRoom.Step);
        Assert.True(hero.IsWillMove());
        Assert.Equal(-1, hero.GetFaceDirection());

        hero.MoveByDir(Vec2.Zero, true);
        // Releasing the stick is delayed in the same way, so the hero still moves until the
        // update.
        Assert.True(hero.IsWillMove());
        battle.Update(TestRoom.Step);
        Assert.False(hero.IsWillMove());
    }

    [Fact]
    public void AiResumesAfterThreeSecondsWithoutInput()
    {
        var hero = _room.CreateHero(isMain: false);
        hero.OnAIToggleCommand(true);
        hero.OnAiEnableCommand(false);
        hero.OnMoveCommand(90000, true);
        _room.RunSteps(10);
        hero.OnStopCommand();
        // A step lasts 32 ms. 93 steps stay below 3000 ms and the 94th reaches 3008 ms, counted
        // from the stop command and not from the start of the movement.
        _room.RunSteps(93); // 2976 ms
        Assert.False(hero.AIEnable);
        _room.RunSteps(1);
        Assert.True(hero.AIEnable);

        hero.OnStopCommand();
        hero.OnAIToggleCommand(true);
        hero.OnAiEnableCommand(false); // a command that was sent before the AI was turned on, but arrives later
        _room.RunSteps(94);
        Assert.True(hero.AIEnable);
    }

    /// <summary>
    /// The maximum is 1000 HP. A rate of 500 takes half of it and the fixed amount another 100,
    /// which leaves 400. A reduction beyond the maximum leaves 1 HP, so the hero never enters dead.
    /// </summary>
    [Theory]
    [InlineData(500, 100, 400)]
    [InlineData(0, 300, 700)]
    [InlineData(0, 1200, 1)]
    public void InitialHpReductionDoesNotApplyAfterRevival(int reduceRate, int reduceHp, int hp)
    {
        var hero = _room.CreateHero();
        (hero.EnterBattleReduceHPRate, hero.EnterBattleReduceHP) = (reduceRate, reduceHp);
        hero.Attr.ResetHpAndMp();
        Assert.Equal(hp, hero.Attr.HP);

        hero.SuperKill(true, false);
        Assert.True(hero.IsDead());
        hero.Rebirth();
        Assert.Equal(1000, hero.Attr.HP);
    }

    [Fact]
    public void PersistentMonstersFollowPartyToNextRoom()
    {
        var nextRoom = new TestRoom(_room);
        var hero = _room.CreateHero(seat: 1);
        BattleUnit first = _room.CreateMonster(4, 5), dead = _room.CreateMonster(5, 5), last = _room.CreateMonster(6, 5);
        var servant = _room.CreateMonster(7, 5);
        servant.SetMasterId(hero.EntityIndex, ENTITY_TYPE.Hero);
        foreach (var unit in _room.Scene.GetAllMonster())
            unit.SetSceneTransferDispose(false);
        // This monster was also marked to survive the transfer, so only its death keeps it out of
        // the next room.
        dead.Dead(false);

        // The old scene has to exit before the next one enters, because OnEnter takes the
        // remaining units over from it.
        _room.Scene.OnExit();
        nextRoom.Scene.OnEnter(_room.Scene);

        Assert.Same(hero, nextRoom.Scene.MainActor);
        // The transfer reverses the creation order. Code that relies on list order has to expect
        // this.
        Assert.Equal([servant, last, first], nextRoom.Scene.GetAllMonster());
        Assert.Empty(_room.Scene.GetAllMonster());
        Assert.Equal(new FVector3(3f, 0, 5), hero.GetPosition());
        // A servant is placed on its master, while a monster without one appears beside the hero.
        Assert.Equal(hero.GetPosition(), servant.GetPosition());
        Assert.Equal(new FVector3(2f, 0, 5), first.GetPosition());
    }
}
