using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Numbers;

namespace Frameward.Game.Tests.Battle;

public class BattleHeroTests : IDisposable
{
    private readonly TestRoom room = new();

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
        room.MakeCurrent();
        var hero = room.Hero();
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
        room.MakeCurrent();
        var hero = room.Hero();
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
        room.MakeCurrent();
        var hero = room.Hero(seat: 1);
        BattlePlayerManager.Instance.CreatePlayer(hero.PlayerData!).Hero = hero;
        var battle = BattleMain.Instance.Battle!;
        battle.Init(BATTLE_TYPE.PVE, FRAMESYNC_MODE.LocalFrameSync, null);
        battle.PrepareStart();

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
        var hero = room.Hero(isMain: false);
        hero.OnAIToggleCommand(true);
        hero.OnAiEnableCommand(false);
        hero.OnMoveCommand(90000, true);
        room.Steps(10);
        hero.OnStopCommand();
        room.Steps(93); // 2976 ms
        Assert.False(hero.AIEnable);
        room.Steps(1);
        Assert.True(hero.AIEnable);
    }

    [Fact]
    public void ARevivedHeroBeginsWithTheHpThatTheBattleLeavesIt()
    {
        var hero = room.Hero();
        hero.EnterBattleReduceHPRate = 500;
        hero.EnterBattleReduceHP = 100;
        hero.SuperKill(true, false);
        Assert.True(hero.IsDead());
        hero.Rebirth();
        Assert.Equal(400, hero.UnitData.Attr.HP);
    }

    [Fact]
    public void ThePartyTakesItsLivingMonstersAlong()
    {
        var next = new TestRoom(room);
        var hero = room.Hero(seat: 1);
        BattleUnit first = room.Monster(4, 5), dead = room.Monster(5, 5), last = room.Monster(6, 5);
        var servant = room.Monster(7, 5);
        servant.SetMasterId(hero.EntityIndex, ENTITY_TYPE.Hero);
        foreach (var unit in room.Scene.GetAllMonster()) unit.SetSceneTransferDispose(false);
        dead.Dead(false);

        room.Scene.OnExit();
        next.Scene.OnEnter(room.Scene);

        Assert.Same(hero, next.Scene.MainActor);
        Assert.Equal([servant, last, first], next.Scene.GetAllMonster());
        Assert.Equal([dead], room.Scene.GetAllMonster());
        Assert.Equal(new FVector3(3f, 0, 5), hero.GetPosition());
        Assert.Equal(hero.GetPosition(), servant.GetPosition());
        Assert.Equal(new FVector3(2f, 0, 5), first.GetPosition());
    }
}
