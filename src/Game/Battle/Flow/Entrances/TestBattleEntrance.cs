using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Units;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>Starts a local battle for the editor, with a test hero in one room of the configured test level.</summary>
public class TestBattleEntrance : BattleEntrance
{
    private const int StartRoomId = 10001;

    /// <summary>The battle type selected in the editor. It is stored, but never read.</summary>
    public static BATTLE_TYPE FieldReadType;

    private static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    protected override void InitGameNetwork() => StartLoading();

    protected override void OnCreateBattle()
    {
        ClientPlayer.GameSyncMode = FRAMESYNC_MODE.LocalFrameSync;
        CreateLocalTestData();
        BattleMain.Instance.CreateBattle(GlobalConfig.battleEditorLevelId, FRAMESYNC_MODE.LocalFrameSync);
    }

    /// <summary>Creates the battle data. In online battles, the server sends this data.</summary>
    protected virtual void CreateLocalTestData()
    {
        int id = GlobalConfig.battleEditorLevelId;
        if (DataManager.GetContainer<LevelsConfig>().GetDataWithLevelId(id) is not { } level)
        {
            GameLog.LogError("BattleEditorLevelId is not exist in LevelsConfig. " + id);
            return;
        }
        ClientPlayer.PlayerId = 0;
        ClientPlayer.LevelUid = 0;
        ClientPlayer.LevelConfigId = id;
        ClientPlayer.RandomSeed = (uint)(FrameSyncDefine.GetCurrentTimeUnix() / 1000);
        var scene = new BattleSceneInfo { SceneConfig = GlobalConfig.battleEditorSceneConfig ?? "" };
        ClientPlayer.BattleLevelInfo = new BattleInfo
        {
            LevelInfo = new BattleLevelInfo
            {
                LevelId = id,
                RoomConfig = level.rooms is [{ roomConfig: { } rooms }, ..] ? rooms : "Room_level001",
                RoomInfos = { new BattleRoomInfo { RoomId = StartRoomId, SceneInfo = scene } },
                StartRoomId = StartRoomId,
                RandomSeed = ClientPlayer.RandomSeed,
            },
        };
        BattleRandom.SetSeed(ClientPlayer.RandomSeed);

        int job = BattleHelper.GetEditorPrefsJobId();
        bool isKnown = job != 0 && DataManager.GetContainer<JobsConfig>().GetData(job) != null;
        BattleFactory.CreateTestPlayerData(isKnown ? job : GlobalConfig.battleEditorJobId, true);
    }
}
