/*
 * Checks when, where and how many monsters the spawn points of a battle phase produce. Each test
 * describes spawn points and waves as JSON, lets PhaseFixture build a running room from it, then
 * advances the arena in fixed steps and reads the living monsters, recorded calls or logged
 * errors. Kills take effect on the phase only as later steps run, so tests step the arena after
 * killing. Expected step counts rest on the step length: a 160 delay lasts five steps and a 320
 * delay ten.
 */
using Netprotocol;
using static Frameward.Game.Tests.Battle.Levels.PhaseFixture;

namespace Frameward.Game.Tests.Battle.Levels;

public class MonsterWaveTests
{
    /// <summary>
    /// These are constants because InlineData accepts only compile-time values.
    /// </summary>
    private const int BarklingMonsterId = 1001, PuffcapMonsterId = 1002, BossMonsterId = 1101;

    [Fact]
    public void NextWaveDelayStartsWhenWaveIsCleared()
    {
        var fixture = new PhaseFixture(CreateSpawnJson(1, 20,
            CreateWaveJson([BarklingMonsterId, BarklingMonsterId]) + CreateWaveJson([PuffcapMonsterId], "'SwapDelay': 320")));
        // Fifty steps are far more than the ten that SwapDelay 320 needs, which shows the delay
        // does not run while the first wave lives.
        fixture.Arena.RunSteps(50);
        Assert.Equal([BarklingMonsterId, BarklingMonsterId], GetMonsterIds(fixture));
        // The records are taken before the kill because the living list no longer holds these
        // monsters afterwards.
        var records = fixture.LivingMonsters.ConvertAll(monster => monster.monsterData);

        fixture.KillAllMonsters();
        Assert.False(records[0].IsWaveClean);
        Assert.True(fixture.Arena.RunStepsUntil(() => records.TrueForAll(record => record.IsWaveClean)));
        // Counted from the step that marks the wave clean, nine steps leave the room empty and the
        // tenth brings the next wave.
        fixture.Arena.RunSteps(9);
        Assert.Empty(fixture.LivingMonsters);
        fixture.Arena.RunSteps();
        Assert.Equal([PuffcapMonsterId], GetMonsterIds(fixture));
        Assert.Empty(fixture.Arena.Errors);
    }

    [Fact]
    public void UnlimitedSpawnPointSpawnsAtIntervals()
    {
        const string spawnIntervalJson = "'swapOp': { 'conditionType': 'Timmer', 'swapParam': 160 }";
        var fixture = new PhaseFixture(CreateSpawnJson(1, 20, CreateWaveJson([BarklingMonsterId, PuffcapMonsterId, BarklingMonsterId], spawnIntervalJson),
            "'UnlimitedWaves': true"));
        Assert.True(fixture.Arena.RunStepsUntil(() => fixture.LivingMonsters.Count == 1));
        string counts = "";
        // The count is read before each step, so the first digit is the state in which the first
        // monster appeared. One monster is added every five steps until the wave of three is
        // complete; it then stays at 3, since nobody is killed and the wave is not repeated.
        for (int step = 0; step < 20; step++, fixture.Arena.RunSteps())
            counts += fixture.LivingMonsters.Count;
        Assert.Equal("11111222223333333333", counts);
        Assert.False(fixture.Room.currentPhase!.spawns[0].IsEnd);
    }

    [Theory]
    [InlineData(BarklingMonsterId)]
    [InlineData(BossMonsterId)] // its body stays
    public void WavesWaitWhileRoomIsFull(int monsterId)
    {
        // Two half-size waves fill the room exactly, so the third point has to wait; this needs an
        // even MaxMonstersAtOnce.
        string wave = CreateWaveJson([.. Enumerable.Repeat(monsterId, BattleLimits.MaxMonstersAtOnce / 2)]);
        var fixture = new PhaseFixture(string.Concat(Enumerable.Range(1, 3).Select(id => CreateSpawnJson(id, 20, wave))));
        fixture.Arena.RunSteps(3);
        Assert.Equal(BattleLimits.MaxMonstersAtOnce, fixture.LivingMonsters.Count);
        fixture.KillAllMonsters();
        // Only the third wave is left to appear. In the boss case the bodies that stay must not
        // count against the limit.
        Assert.True(fixture.Arena.RunStepsUntil(() => fixture.LivingMonsters.Count == BattleLimits.MaxMonstersAtOnce / 2));
    }

    [Fact]
    public void EarlyWavesWaitWhileRoomIsFull()
    {
        const int waveSize = BattleLimits.MaxMonstersAtOnce / 2;
        string waves = CreateWaveJson([BarklingMonsterId]) + CreateWaveJson([.. Enumerable.Repeat(BarklingMonsterId, waveSize)]);
        // Points 1 to 4 have an empty wave and are free at once to take over the second waves of
        // points 5 to 8.
        var fixture = new PhaseFixture(string.Concat(Enumerable.Range(1, 8).Select(id => CreateSpawnJson(id, 20, id <= 4 ? CreateWaveJson([]) : waves))),
            isTimely: true);
        fixture.Arena.RunSteps(5);
        // The limit is tested before a wave starts, not per monster. With the four single monsters
        // present, one large wave still leaves room, so a second starts and is spawned whole,
        // ending four above the limit; the other two wait.
        Assert.Equal(4 + 2 * waveSize, fixture.LivingMonsters.Count);
    }

    [Fact]
    public void SpawnPointsFinishingTogetherAdvanceProgressOnce()
    {
        string immediateWave = CreateWaveJson([BarklingMonsterId], "'swapOp': { 'conditionType': 'None' }");
        var fixture = new PhaseFixture(CreateSpawnJson(1, 20, immediateWave) + CreateSpawnJson(2, 22, immediateWave));
        fixture.Arena.RunSteps(10);
        // Nobody is killed here: with condition None both points finish by spawning, and the
        // shared progress must still be reported only once.
        Assert.Equal("UpdatePassPhase 1", fixture.TakeRecordedCalls());
    }

    /// <summary>
    /// Rect holds full side lengths, so [4, 2] reaches 2 and 1 from the centre, while Radius is in
    /// thousandths, so 1500 is 1.5.
    /// </summary>
    [Theory]
    [InlineData("'SwapType': 'RECT_SWAP', 'Rect': [4, 2]", 2f, 1f)]
    [InlineData("'SwapType': 'CIRCLE_SWAP', 'Radius': 1500", 1.5f, 1.5f)]
    public void SpawnPositionsCoverConfiguredArea(string spread, float halfWidth, float halfDepth)
    {
        var spawn = new PhaseFixture(CreateSpawnJson(1, 20, "", spread)).Room.currentPhase!.spawns[0];
        var places = Enumerable.Range(0, 500).Select(_ => spawn.BirthPosition().vector3).ToList();
        // The upper bound is strict; the lower one relies on 500 random samples to reach the outer
        // tenth of the area.
        Assert.InRange(places.Max(place => Math.Abs(place.X - 20)), halfWidth * 0.9f, halfWidth);
        Assert.InRange(places.Max(place => Math.Abs(place.Z)), halfDepth * 0.9f, halfDepth);
        Assert.All(places, place => Assert.Equal(0, place.Y));
    }

    [Theory]
    [InlineData(25, "", 25, 25)]
    [InlineData(25, "'SwapType': 'RECT_SWAP', 'Rect': [8, 2]", 20.5f, 29)]
    [InlineData(19, "'SwapType': 'RECT_SWAP', 'Rect': [8, 2]", 15, 20)]
    public void MonstersAppearOnSameSideOfFenceAsSpawnPoint(float spawnX, string spread, float minX, float maxX)
    {
        int[] monsters = [.. Enumerable.Repeat(BarklingMonsterId, 20)];
        var fixture = new PhaseFixture(CreateSpawnJson(1, spawnX, CreateWaveJson(monsters), spread));
        // The fence must be in place before the first steps, because positions are chosen when the
        // monsters spawn.
        fixture.Scene.BlockData.SetBlock(new FVector3(20.25f, 0, 0), 1, 21, true);
        fixture.Arena.RunSteps(3);
        // Without this check, monsters dropped for lack of a valid place would go unnoticed.
        Assert.Equal(monsters.Length, fixture.LivingMonsters.Count);
        Assert.All(fixture.LivingMonsters, monster => Assert.InRange(monster.GetPosition().vector3.X, minX, maxX));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(640)]
    public void NextWaveCanStartEarlyAtAnotherFreeSpawnPoint(int delay)
    {
        var fixture = new PhaseFixture(CreateSpawnJson(1, 20, CreateWaveJson([BarklingMonsterId]) + CreateWaveJson([PuffcapMonsterId], $"'SwapDelay': {delay}"))
            + CreateSpawnJson(2, 25, CreateWaveJson([BarklingMonsterId])), isTimely: true);
        fixture.Arena.RunSteps(50);
        // Even after 50 steps the second wave is held back, whatever its delay, because both
        // points still have a living monster.
        Assert.Equal([BarklingMonsterId, BarklingMonsterId], GetMonsterIds(fixture));

        // This kills the monster of the point at 25, which frees that point while the one at 20
        // stays occupied.
        fixture.LivingMonsters[1].SuperKill(false, false);
        Assert.True(fixture.Arena.RunStepsUntil(() => fixture.LivingMonsters.Count == 2));
        // The Puffcap wave is configured for the point at 20 but appears at 25, the point that
        // became free.
        Assert.Equal((PuffcapMonsterId, 25f), (GetMonsterIds(fixture)[1], fixture.LivingMonsters[1].GetPosition().vector3.X));
        var borrowedSpawn = fixture.Room.currentPhase!.spawns[1];
        // A point that has taken over a wave is not finished until that wave is cleared too.
        Assert.False(borrowedSpawn.IsEnd);
        fixture.KillAllMonsters();
        Assert.True(fixture.Arena.RunStepsUntil(() => borrowedSpawn.IsEnd && fixture.Room.currentPhase.IsMonsterClean()));
    }

    [Fact]
    public void InvalidEntitiesAreLoggedAndSkipped()
    {
        string entities = CreateSpawnJson(1, 20, CreateWaveJson([77, BarklingMonsterId])) + CreateSpawnJson(2, 20, CreateWaveJson([PuffcapMonsterId]))
            + "{ 'Globalid': 3, 'Type': 3, 'RegionType': 2, 'Resid': 201 }, { 'Globalid': 4, 'Type': 3, 'RegionType': 4, 'Resid': 78 },"
            + "{ 'Globalid': 5, 'Type': 2 }, { 'Globalid': 6, 'Type': 3, 'RegionType': 9 }";
        var fixture = new PhaseFixture(entities, changeServerInfo: info =>
        {
            var phases = info.LevelInfo.RoomInfos[0].SceneInfo.NormalList;
            // Indexes follow the entity order in the JSON, so index 1 is entity 2 and index 2 is
            // entity 3. The added phase 9 has no counterpart in the client's scene.
            phases[1].EntityList[1].MonsterGroupList.Clear();
            phases[1].EntityList[2].RegionInfo = null;
            phases.Add(new BattlePhaseInfo { Id = 9 });
        });
        fixture.Arena.RunSteps(5);
        // One bad id costs only that monster: 77 is dropped and its wave companion still spawns,
        // whereas entity 2 loses its whole wave.
        Assert.Equal([BarklingMonsterId], GetMonsterIds(fixture));
        Assert.Equal(
        [
            "get monster config error:77",
            "server waves config do not match client waves config with entityId:2",
            "room 1, phase 1: entity 3 is skipped: the server sent no regionInfo",
            "room 1, phase 1: entity 4 is skipped: SceneRegionConfig 78 does not exist",
            "room 1, phase 1: entity 5 is skipped: the server sent no destructInfo with a uid",
            "room 1, phase 1: entity 6 is skipped: this type of region is not supported in battles",
            "parse server scene:1,phase:9 error!",
        ], fixture.Arena.Errors);
        fixture.KillAllMonsters();
        // Skipped entities must not keep the phase from becoming clean.
        Assert.True(fixture.Arena.RunStepsUntil(fixture.Room.currentPhase!.IsMonsterClean));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WaitingPhaseDoesNotAllocate(bool timely)
    {
        // None of these conditions can be met while the monster lives, so the update keeps
        // evaluating them without acting.
        const string waitingBehaviorsJson = "{ 'enterCondition': [{ 'enterCondition': 'MonstersClean' }] },"
            + "{ 'conditions': [{ 'conditionType': 'MonsterDead', 'intParams': [1] }, { 'conditionType': 'MonstersCleanRightNow' }] }";
        var fixture = new PhaseFixture(CreateSpawnJson(1, 20, CreateWaveJson([BarklingMonsterId])), waitingBehaviorsJson, timely);
        // The spawning, which may allocate, is done in these steps, so only a waiting update is
        // measured.
        fixture.Arena.RunSteps(5);
        var room = fixture.Room;
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(() => room.Update(Arena.StepMs)));
    }

    /// <summary>
    /// Ids come in the order of the living list, so the assertions check spawn order as well.
    /// </summary>
    private static List<int> GetMonsterIds(PhaseFixture fixture) => fixture.LivingMonsters.ConvertAll(monster => monster.monsterData.config.id);
}
