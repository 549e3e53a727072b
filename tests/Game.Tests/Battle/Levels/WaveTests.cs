using Netprotocol;
using static Frameward.Game.Tests.Battle.Levels.PhaseStage;

namespace Frameward.Game.Tests.Battle.Levels;

public class WaveTests
{
    private const int Barkling = 1001, Puffcap = 1002;

    [Fact]
    public void TheNextWaveComesItsDelayAfterTheLastMonsterHasFinishedDying()
    {
        var stage = new PhaseStage(Spawn(1, 20, Wave([Barkling, Barkling]) + Wave([Puffcap], "'SwapDelay': 320")));
        stage.Arena.Steps(50);
        Assert.Equal([Barkling, Barkling], Kinds(stage));
        var records = stage.Living.ConvertAll(monster => monster.monsterData);

        stage.KillAll();
        Assert.False(records[0].IsWaveClean);
        Assert.True(stage.Arena.StepsUntil(() => records.TrueForAll(record => record.IsWaveClean)));
        stage.Arena.Steps(9);
        Assert.Empty(stage.Living);
        stage.Arena.Steps();
        Assert.Equal([Puffcap], Kinds(stage));
        Assert.Empty(stage.Arena.Errors);
    }

    [Fact]
    public void ATimedWaveComesOneByOneAndAnUnlimitedSpawnPointNeverEnds()
    {
        const string timed = "'swapOp': { 'conditionType': 'Timmer', 'swapParam': 160 }";
        var stage = new PhaseStage(Spawn(1, 20, Wave([Barkling, Puffcap, Barkling], timed), "'UnlimitedWaves': true"));
        Assert.True(stage.Arena.StepsUntil(() => stage.Living.Count == 1));
        string counts = "";
        for (int step = 0; step < 20; step++, stage.Arena.Steps())
            counts += stage.Living.Count;
        Assert.Equal("11111222223333333333", counts);
        Assert.False(stage.Room.currentPhase!.spawns[0].IsEnd);
    }

    [Fact]
    public void SpawnPointsThatEndTogetherCountAsOnePassedPhase()
    {
        string atOnce = Wave([Barkling], "'swapOp': { 'conditionType': 'None' }");
        var stage = new PhaseStage(Spawn(1, 20, atOnce) + Spawn(2, 22, atOnce));
        stage.Arena.Steps(10);
        Assert.Equal("UpdatePassPhase 1", stage.Notes());
    }

    [Theory]
    [InlineData("'SwapType': 'RECT_SWAP', 'Rect': [4, 2]", 2f, 1f)]
    [InlineData("'SwapType': 'CIRCLE_SWAP', 'Radius': 1500", 1.5f, 1.5f)]
    public void BirthPlacesFillTheirAreaOnTheFloor(string spread, float wide, float deep)
    {
        var spawn = new PhaseStage(Spawn(1, 20, "", spread)).Room.currentPhase!.spawns[0];
        var places = Enumerable.Range(0, 500).Select(_ => spawn.BirthPosition().vector3).ToList();
        Assert.InRange(places.Max(place => Math.Abs(place.X - 20)), wide * 0.9f, wide);
        Assert.InRange(places.Max(place => Math.Abs(place.Z)), deep * 0.9f, deep);
        Assert.All(places, place => Assert.Equal(0, place.Y));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(640)]
    public void InATimelyPhaseAWaveComesEarlyAtThePlaceOfASpawnPointThatIsDone(int delay)
    {
        var stage = new PhaseStage(Spawn(1, 20, Wave([Barkling]) + Wave([Puffcap], $"'SwapDelay': {delay}")) + Spawn(2, 25, Wave([Barkling])), timely: true);
        stage.Arena.Steps(50);
        Assert.Equal([Barkling, Barkling], Kinds(stage));

        stage.Living[1].SuperKill(false, false);
        Assert.True(stage.Arena.StepsUntil(() => stage.Living.Count == 2));
        Assert.Equal((Puffcap, 25f), (Kinds(stage)[1], stage.Living[1].GetPosition().vector3.X));
        var lender = stage.Room.currentPhase!.spawns[1];
        Assert.False(lender.IsEnd);
        stage.KillAll();
        Assert.True(stage.Arena.StepsUntil(() => lender.IsEnd && stage.Room.currentPhase.IsMonsterClean()));
    }

    [Fact]
    public void WhatLacksItsRowOrTheServersRecordIsNamedAndLeftOut()
    {
        string entities = Spawn(1, 20, Wave([77, Barkling])) + Spawn(2, 20, Wave([Puffcap]))
            + "{ 'Globalid': 3, 'Type': 3, 'RegionType': 2, 'Resid': 201 }, { 'Globalid': 4, 'Type': 3, 'RegionType': 4, 'Resid': 78 },"
            + "{ 'Globalid': 5, 'Type': 2 }, { 'Globalid': 6, 'Type': 3, 'RegionType': 9 }";
        var stage = new PhaseStage(entities, server: info =>
        {
            var phases = info.LevelInfo.RoomInfos[0].SceneInfo.NormalList;
            phases[1].EntityList[1].MonsterGroupList.Clear();
            phases[1].EntityList[2].RegionInfo = null;
            phases.Add(new BattlePhaseInfo { Id = 9 });
        });
        stage.Arena.Steps(5);
        Assert.Equal([Barkling], Kinds(stage));
        Assert.Equal(
        [
            "get monster config error:77",
            "server waves config do not match client waves config with entityId:2",
            "room 1, phase 1: entity 3 is left out, the server sent no regionInfo",
            "room 1, phase 1: entity 4 is left out, there is no SceneRegionConfig 78",
            "room 1, phase 1: entity 5 is left out, the server sent no destructInfo with a uid",
            "room 1, phase 1: entity 6 is left out, its kind of region has no place in a battle",
            "parse server scene:1,phase:9 error!",
        ], stage.Arena.Errors);
        stage.KillAll();
        Assert.True(stage.Arena.StepsUntil(stage.Room.currentPhase!.IsMonsterClean));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AWaitingPhaseAllocatesNothing(bool timely)
    {
        const string waiting = "{ 'enterCondition': [{ 'enterCondition': 'MonstersClean' }] },"
            + "{ 'conditions': [{ 'conditionType': 'MonsterDead', 'intParams': [1] }, { 'conditionType': 'MonstersCleanRightNow' }] }";
        var stage = new PhaseStage(Spawn(1, 20, Wave([Barkling])), waiting, timely);
        stage.Arena.Steps(5);
        var room = stage.Room;
        Assert.Equal(0, Garbage.Of(() => room.Update(Arena.Step)));
    }

    private static List<int> Kinds(PhaseStage stage) => stage.Living.ConvertAll(monster => monster.monsterData.config.id);
}
