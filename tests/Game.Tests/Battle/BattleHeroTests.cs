namespace Frameward.Game.Tests.Battle;

public class BattleHeroTests : IDisposable
{
    private readonly TestRoom _room = new();

    public void Dispose()
    {
        FrameSyncMgr.Instance.Dispose();
        BattlePlayerManager.Instance.Dispose();
    }

    [Theory]
    [InlineData(1, 0, 90)]
    [InlineData(-1, 1, -45)]
    [InlineData(0, -1, 180)]
    public void TheStickBecomesAHeading(float x, float z, int heading)
    {
        _room.MakeCurrent();
        var hero = _room.Hero();
        hero.MoveByDir(new Vec2(x, z), false);
        Assert.True(hero.IsWillMove());
        Assert.Equal(new FFactor(heading * 1000), hero.Angle);

        hero.SetMovePositive(false);
        hero.MoveByDir(new Vec2(1, 1), false);
        Assert.Equal(new FFactor(225000), hero.Angle);

        hero.MoveByDir(Vec2.Zero, false);
        Assert.False(hero.IsWillMove());
    }

    [Theory]
    [InlineData(0, 1)] // let go meanwhile
    [InlineData(-1, -1)] // already pointing there
    public void AHeroThatWasHeldObeysTheNextPush(float meanwhile, float next)
    {
        _room.MakeCurrent();
        var hero = _room.Hero();
        hero.MoveByDir(new Vec2(1, 0), false);
        SetFree(false);
        hero.MoveByDir(new Vec2(meanwhile, 0), false);
        Assert.False(hero.IsWillMove());
        SetFree(true);
        hero.MoveByDir(new Vec2(next, 0), false);
        Assert.True(hero.IsWillMove());

        void SetFree(bool isFree)
        {
            hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, isFree);
            hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, isFree);
        }
    }

    [Fact]
    public void TheOwnStickMovesTheHeroOnlyWhenItsCommandFires()
    {
        _room.MakeCurrent();
        var hero = _room.Hero(seat: 1);
        BattlePlayerManager.Instance.CreatePlayer(hero.PlayerData!).Hero = hero;
        var battle = BattleMain.Instance.Battle!;
        battle.Init(BATTLE_TYPE.PVE, FRAMESYNC_MODE.LocalFrameSync, null);
        battle.PrepareStart();
        battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);

        hero.MoveByDir(new Vec2(-1, 0), true);
        Assert.False(hero.IsWillMove());
        battle.Update(TestRoom.Step);
        Assert.True(hero.IsWillMove());
        Assert.Equal(-1, hero.GetFaceDirection());

        hero.MoveByDir(Vec2.Zero, true);
        Assert.True(hero.IsWillMove());
        battle.Update(TestRoom.Step);
        Assert.False(hero.IsWillMove());
    }

    [Fact]
    public void AnOwnMoveStopsTheAgentUntilTheHeroHasStoodForAWhile()
    {
        var hero = _room.Hero(isMain: false);
        hero.OnAIToggleCommand(true);
        hero.OnAiEnableCommand(false);
        hero.OnMoveCommand(90000, true);
        _room.Steps(10);
        hero.OnStopCommand();
        _room.Steps(93); // 2976 ms
        Assert.False(hero.AIEnable);
        _room.Steps(1);
        Assert.True(hero.AIEnable);

        hero.OnStopCommand();
        hero.OnAIToggleCommand(true);
        hero.OnAiEnableCommand(false); // sent before the switch, and late
        _room.Steps(94);
        Assert.True(hero.AIEnable);
    }

    [Theory]
    [InlineData(500, 100, 400)]
    [InlineData(0, 300, 700)]
    [InlineData(0, 1200, 1)]
    public void AHeroBeginsWithTheHpThatTheBattleLeavesItButIsRebornWithAll(int share, int less, int hp)
    {
        var hero = _room.Hero();
        (hero.EnterBattleReduceHPRate, hero.EnterBattleReduceHP) = (share, less);
        hero.Attr.ResetHpAndMp();
        Assert.Equal(hp, hero.Attr.HP);

        hero.SuperKill(true, false);
        Assert.True(hero.IsDead());
        hero.Rebirth();
        Assert.Equal(1000, hero.Attr.HP);
    }

    [Fact]
    public void ThePartyTakesItsLivingMonstersAlong()
    {
        var next = new TestRoom(_room);
        var hero = _room.Hero(seat: 1);
        BattleUnit first = _room.Monster(4, 5), dead = _room.Monster(5, 5), last = _room.Monster(6, 5);
        var servant = _room.Monster(7, 5);
        servant.SetMasterId(hero.EntityIndex, ENTITY_TYPE.Hero);
        foreach (var unit in _room.Scene.GetAllMonster())
            unit.SetSceneTransferDispose(false);
        dead.Dead(false);

        _room.Scene.OnExit();
        next.Scene.OnEnter(_room.Scene);

        Assert.Same(hero, next.Scene.MainActor);
        Assert.Equal([servant, last, first], next.Scene.GetAllMonster());
        Assert.Equal([dead], _room.Scene.GetAllMonster());
        Assert.Equal(new FVector3(3f, 0, 5), hero.GetPosition());
        Assert.Equal(hero.GetPosition(), servant.GetPosition());
        Assert.Equal(new FVector3(2f, 0, 5), first.GetPosition());
    }
}
