/*
 * Tests the scene as the owner of its units and of the block grid. Units are created through the
 * room, updated by RunSteps and looked up by entity id; a unit marked by ReadyRemove leaves the
 * scene during a step, not at the call. The grid tests build SceneBlockData from small JSON
 * descriptions or use the grid of the room. Each test case has its own room and log, so ids and
 * recorded steps start afresh.
 */
namespace Frameward.Game.Tests.Battle;

public class BattleSceneTests
{
    private readonly TestRoom _room = new();
    private readonly List<string> _log = [];

    /// <summary>
    /// An interval of 0 makes the timer fire once in each step, so the log shows which units were
    /// updated and in what order.
    /// </summary>
    private void LogEveryStep(BattleUnit unit, string name, Action? onStep = null) => unit.TimerController.AddLoopTimer("Note", 0, _ =>
    {
        _log.Add(name);
        onStep?.Invoke();
    });

    [Fact]
    public void NewMonsterIsNotUpdatedUntilNextStep()
    {
        var first = _room.CreateMonster(3, 5);
        BattleMonster? second = null;
        // The second monster is created while the scene is updating its units. The null check
        // keeps the callback from creating another one in the following step.
        LogEveryStep(first, "first", () =>
        {
            if (second != null)
                return;
            second = _room.CreateMonster(4, 5);
            LogEveryStep(second, "second", second.ReadyRemove);
        });

        _room.RunSteps(1);
        Assert.Equal(["first"], _log);
        _room.RunSteps(1);
        // The second monster marks itself for removal in its first update, and by the end of that
        // step neither the list nor the id lookup returns it.
        Assert.Equal(["first", "first", "second"], _log);
        Assert.Equal([first], _room.Scene.GetAllMonster());
        Assert.Null(_room.Scene.GetUnit<BattleUnit>(second!.EntityIndex));
        Assert.False(second.IsExist());
    }

    [Fact]
    public void UnitMovementDoesNotAllocate()
    {
        // ToArray creates the monsters once. A lazy query would create new ones whenever it is
        // read.
        var units = Enumerable.Range(0, 8).Select(i => _room.CreateMonster(2 + i * 2, 2)).ToArray();
        // The first walk lets caches and buffers grow. The measured walk repeats the same
        // sequence, so bytes counted there come from steady movement.
        Walk(300);
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(() => Walk(300)));

        void Walk(int steps)
        {
            for (int step = 0; step < steps; step++)
            {
                var unit = units[step % units.Length];
                if (step % 3 == 0)
                    unit.StopMove();
                else
                    unit.Move(new FFactor(step * 77 % 360 * 1000, 1000), step % 2 == 0, false);
                // The angle above runs through many headings, for example 5 * 77 % 360 = 25
                // degrees. Each fifth step also launches the unit, so movement in the air is
                // measured too.
                if (step % 5 == 0)
                {
                    unit.SetSpeedY(new FFactor(3000));
                    unit.ActionStateController.EnterState(ACTION_STATE.Air, [], true);
                }
                _room.RunSteps(1);
            }
        }
    }

    [Fact]
    public void EntityIdsFollowCreationOrder()
    {
        int first = _room.CreateMonster(3, 5).EntityIndex, second = _room.CreateMonster(4, 5).EntityIndex;
        // Ids count up from int.MinValue, and the first unit gets int.MinValue + 1.
        Assert.Equal((int.MinValue + 1, int.MinValue + 2), (first, second));
        Assert.Same(_room.Scene.GetAllMonster()[1], _room.Scene.GetUnit<BattleActor>(second));
        // The lookup also checks the type: a known id returns null if the unit is not of the
        // requested class.
        Assert.Null(_room.Scene.GetUnit<BattleSummon>(second));
    }

    [Fact]
    public void RemovedOwnerIsNoLongerFound()
    {
        _room.SetAsCurrentScene();
        BattleUnit top = _room.CreateMonster(3, 5), middle = _room.CreateMonster(4, 5), servant = _room.CreateMonster(5, 5);
        middle.SetMasterId(top.EntityIndex, ENTITY_TYPE.Monster);
        servant.SetMasterId(middle.EntityIndex, ENTITY_TYPE.Monster);
        Assert.Same(top, servant.GetRootMaster());
        // A unit that never had a master returns itself, not null.
        Assert.Same(top, top.GetMaster());

        top.ReadyRemove();
        _room.RunSteps(1);
        // The chain now ends at middle. Middle keeps the id of its removed master, so HasMaster
        // stays true while GetMaster finds nothing.
        Assert.Same(middle, servant.GetRootMaster());
        Assert.Null(middle.GetMaster());
        Assert.True(middle.HasMaster());
    }

    [Fact]
    public void QualitySettingHidesOwnSummons()
    {
        _room.SetAsCurrentScene();
        var config = new MonsterConfig { id = 2, attrId = 1, type = (int)MONSTER_TYPE.JobSummon };
        var helper = _room.Scene.CreateMonster(new LevelMonsterData(config), null, new FVector3(3f, 0, 5), default, false);
        helper.SetMasterId(_room.CreateHero().EntityIndex, ENTITY_TYPE.Hero);

        BattleQualitySetting.IsShowSelfSummons = false;
        bool isShown = BattleQualitySetting.JobSummonDisEnable(helper);
        // The setting is static. It is restored before the assertion, so a failure here does not
        // hide summons in other tests.
        BattleQualitySetting.IsShowSelfSummons = true;
        Assert.False(isShown);
    }

    [Fact]
    public void ReversedSceneBoundsLeaveNoFreeCells()
    {
        // The bounds run from 5 down to -5. Building the grid must not throw, and the cell has to
        // count as blocked.
        var data = new LevelRoomData(1, Vec3.Zero, LevelSceneDatabase.Read("reversed", """{ "XSize": [5, -5] }""")).SceneData;
        Assert.True(new SceneBlockData(data).IsInBlock(new BlockGrid(0, 0)));
    }

    /// <summary>A house in a corner limits only its own rows and columns, not the whole room.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(30, 0)]
    [InlineData(0, 15)]
    [InlineData(30, 15)]
    public void BlockedCornerDoesNotChangeLimits(int x, int z)
    {
        var data = new LevelRoomData(1, Vec3.Zero, LevelSceneDatabase.Read("corner", """{ "XSize": [0, 20], "YSize": [10, 0] }""")).SceneData;
        // The free grid has to be built before the corner is filled, otherwise both grids would
        // describe the same house.
        var free = new SceneBlockData(data);
        // Fills 10 columns and 5 rows. With the start at (30, 15) the last cell is (39, 19), the
        // far corner of a grid of 40 by 20 cells.
        for (int cell = 0; cell < 50; cell++)
            data.Blocks[x + cell / 5, z + cell % 5] = 1;
        var blocked = new SceneBlockData(data);
        Assert.Equal((free.GetLimitX(), free.GetLimitZ()), (blocked.GetLimitX(), blocked.GetLimitZ()));
    }

    [Fact]
    public void SetBlockUpdatesGridAndRoomData()
    {
        var grid = _room.Scene.BlockData;
        Assert.True(grid.IsInBlock(new FVector3(10f, 0, 5)));
        Assert.False(grid.IsInBlock(new FVector3(8.9f, 0, 5)));
        // 20 is the outer edge of the room, and positions there count as blocked.
        Assert.True(grid.IsInBlock(new FVector3(20f, 0, 5)));
        Assert.Equal((0, 200000, 100000), (grid.GetMinX(), grid.GetMaxX(), grid.GetMaxZ()));
        // The limits exclude the wall cell on each side and an additional margin of a tenth of a cell.
        Assert.Equal(new FVector2(5500, 194500), grid.GetLimitX());
        Assert.Equal(new FVector2(5500, 94500), grid.GetLimitZ());

        // The position 5.2 lies in cell 10. The block covers cells 9 to 11 in x and leaves 8 and
        // 12 free.
        grid.SetBlock(new FVector3(5.2f, 0, 5.2f), 2, 1, true);
        Assert.Equal([false, true, true, true, false], new[] { 8, 9, 10, 11, 12 }.Select(x => grid.IsInBlock(new BlockGrid(x, 10))));
        // The flat array is indexed by z * 40 + x, while the room data uses [x, z]. Both have to
        // change together.
        Assert.Equal(1, grid.GetBlockInfo()[10 * 40 + 9]);
        Assert.Equal(1, _room.Scene.Room.SceneData.Blocks[9, 10]);
    }
}
