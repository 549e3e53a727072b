using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>A battle on this machine alone, without any server: the level and the hero that the global constants name for it.</summary>
public partial class TestBattleEntrance : BattleEntrance
{
    private const int StartRoom = 10001;

    /// <summary>The seed of the battle's random source; 0 for another one every time.</summary>
    public uint Seed { get; init; }

    protected override void InitGameNetwork() => StartLoading();

    protected override void OnCreateBattle()
    {
        CreateLocalTestData();
        BattleMain.Instance.CreateBattle(DataManager.GetContainer<BattleGlobalsConfig>().Global.battleEditorLevelId, FRAMESYNC_MODE.LocalFrameSync);
        // The level stands by now; its players follow in the next frame.
        if (BattleMain.Instance.BattleScene is { } scene)
            PlacePlayers(scene.Room);
    }

    /// <summary>Chooses the birth points as a server would, in thousandths.</summary>
    private static void PlacePlayers(LevelRoomData room)
    {
        foreach (var player in ClientPlayer.BattleLevelInfo!.PlayerList)
        {
            FVector3 at = room.GetBirthPosBySeat(player.Seat), turn = room.GetBirthRotBySeat(player.Seat);
            player.EntityBaseInfo.PosInfo = new MapPosInfo { X = at.x / 10, Y = at.y / 10, Z = at.z / 10, Dir = turn.y / 10 };
        }
    }

    /// <summary>Writes down what a server would have sent.</summary>
    private void CreateLocalTestData()
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        int id = global.battleEditorLevelId;
        if (DataManager.GetContainer<LevelsConfig>().GetDataWithLevelId(id) is not { } level)
        {
            GameLog.LogError("BattleEditorLevelId is not exist in LevelsConfig. " + id);
            return;
        }
        ClientPlayer.PlayerId = 0;
        ClientPlayer.LevelUid = 0;
        ClientPlayer.LevelConfigId = id;
        ClientPlayer.RandomSeed = Seed != 0 ? Seed : (uint)(FrameSyncDefine.GetCurrentTimeUnix() / 1000);
        var scene = new BattleSceneInfo { SceneConfig = global.battleEditorSceneConfig ?? "" };
        ClientPlayer.BattleLevelInfo = new BattleInfo
        {
            LevelInfo = new BattleLevelInfo
            {
                LevelId = id,
                RoomConfig = level.rooms is [{ roomConfig: { } rooms }, ..] ? rooms : "Room_level001",
                RoomInfos = { new BattleRoomInfo { RoomId = StartRoom, SceneInfo = scene } },
                StartRoomId = StartRoom,
                RandomSeed = ClientPlayer.RandomSeed,
            },
            PlayerList = { BattleFactory.CreateTestPlayerData(global.battleEditorJobId) },
        };
    }
}
