using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Session;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>The description of the running level: its rooms as the server chose them, and its limits.</summary>
public sealed partial class LevelData : IDispose
{
    private const int NoRoomIndex = -1;

    private readonly OrderedMap<int, LevelRoomData> _roomsById = new();
    private readonly BattleLevelInfo _levelInfo;

    /// <exception cref="LevelLoadException">The rooms file or a scene file is missing.</exception>
    /// <exception cref="InvalidDataException">The server has sent no level, or one that no battle can need.</exception>
    public LevelData(BattleInfo battleInfo, bool createEnviroment = true)
    {
        _levelInfo = GetValidLevelInfo(battleInfo);
        LevelLimitTime = GetTimeLimitInSeconds() * 1000;
        (ClientPlayer.IsLiZhan, ClientPlayer.SpeedRaceTime, ClientPlayer.MaxDamage) = (_levelInfo.IsLizhan, _levelInfo.LevelTime, _levelInfo.MaxDamage);
        InitHeroRules(battleInfo);
        foreach (var buff in _levelInfo.BuffList)
            AddServerBuff(buff);
        BuildRooms(_levelInfo);
        CreateEnvironment(createEnviroment);
    }

    /// <summary>How long the battle may last, in ms.</summary>
    public int LevelLimitTime { get; set; }

    /// <summary>How many rooms the server has listed.</summary>
    public int count { get; private set; }

    public LevelRoomData? Current { get; private set; }

    /// <summary>The room that the party was in before.</summary>
    public LevelRoomData? last { get; private set; }

    /// <summary>The side of the current room through which the party came.</summary>
    public LevelScenePortalDirType come { get; private set; } = LevelScenePortalDirType.None;

    public string? environmentPath { get; private set; }

    // Of levels that loop their rooms: how far a room moves, and which one is the last
    public float m_HangupLoopMoveDis { get; private set; }
    public int m_HangupRoomGlobalID { get; private set; }

    /// <summary>The slow motion of the victory runs; the result waits for its end.</summary>
    public bool IsPlayedBubbletTime { get; set; }

    /// <summary>The music that the level plays.</summary>
    public string? BgMusic { get; set; }

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public LevelRoomData? GetRoomData(int globalId) => _roomsById.TryGetValue(globalId, out var room) ? room : null;

    /// <summary>A new list, in the server's order.</summary>
    public List<LevelRoomData> GetAllRooms()
    {
        var all = new List<LevelRoomData>(_roomsById.Count);
        foreach (var (_, room) in _roomsById)
            all.Add(room);
        return all;
    }

    /// <summary>A new list of the rooms from the start to the right; a ring of rooms is cut off.</summary>
    public List<LevelRoomData> GetRoomsFromStart()
    {
        var rooms = new List<LevelRoomData>();
        for (var room = GetRoomData(_levelInfo.StartRoomId); room != null && rooms.Count < count; room = room.Right)
            rooms.Add(room);
        return rooms;
    }

    /// <summary>How many rooms to the right of the start the first monster of the abyss waits; -1 when none does.</summary>
    public int GetShenYuanMonsterScene() =>
        Global.shenyuanMonsters is { } monsters ? GetRoomsFromStart().FindIndex(room => monsters.Any(room.SceneData.HasMonster)) : NoRoomIndex;

    /// <summary>The monsters of all waves, room by room: those of the normal phases, then those of the boss phases.</summary>
    public IEnumerable<LevelMonsterData> GetAllMonsters() => GetAllRooms()
        .SelectMany(room => room.SceneData.normalPhases.Concat(room.SceneData.bossPhases))
        .SelectMany(phase => phase.Value.spawns)
        .SelectMany(spawn => spawn.waves)
        .SelectMany(wave => wave.GetAllMonsterInfo());

    public void SetCurRoomData(int globalId)
    {
        if (Current != null)
            (last, come) = (Current, Current.GetDir(globalId));
        Current = GetRoomData(globalId);
    }

    public void Update(int delta) => Current?.Update(delta);

    /// <summary>Builds the rooms anew; all else stays. The old ones are left to the scenes that still show them.</summary>
    public void ResetHangupRoom(BattleInfo battleInfo)
    {
        Current = null;
        _roomsById.Clear();
        BuildRooms(GetValidLevelInfo(battleInfo));
    }

    public void Dispose()
    {
        foreach (var (_, room) in _roomsById)
            room.Dispose();
        _roomsById.Clear();
        Current = last = null;
        BgMusic = null;
        MysteryRandList = null;
        LeagueWeekAttrDisList.Clear();
        _environment?.Destroy();
        _environment = null;
    }

    private static BattleLevelInfo GetValidLevelInfo(BattleInfo battleInfo)
    {
        if (battleInfo.LevelInfo is not { } level)
        {
            GameLog.LogErrorFormat("server {0} is null, levelIf: {1}", "LevelInfo", BattleMain.Instance.GetLevelConfig()?.id);
            throw new InvalidDataException("The server has sent no level");
        }
        if (PeerLimits.FindLimitError(battleInfo) is { } excess)
            throw new InvalidDataException("The battle asks for too much: " + excess);
        return level;
    }

    private static int GetTimeLimitInSeconds() => BattleMain.Instance.GetLevelType() switch
    {
        BATTLE_LEVEL_TYPE.Qualifying3V3 => Global.scuffleSingleTime,
        BATTLE_LEVEL_TYPE.DragonConference => Global.brawlcrestTime,
        BATTLE_LEVEL_TYPE.TavrenPvp => Global.tavrenSingleTime,
        _ => BattleMain.Instance.GetLevelConfig()?.limitTime ?? 0,
    };

    private void BuildRooms(BattleLevelInfo level)
    {
        count = level.RoomInfos.Count;
        if (count == 0)
            GameLog.LogError("server battleInfo.LevelInfo.RoomInfos is null");
        if (DataManager.GetContainer<RoomsConfig>().Find(level.RoomConfig, out string errorDetails) is not { } file)
        {
            GameLog.LogError("level room database is null, roomConfig: " + level.RoomConfig + errorDetails);
            throw new LevelLoadException();
        }
        (m_HangupLoopMoveDis, environmentPath) = (file.HangupOffset, file.PrefabPath);
        foreach (var info in level.RoomInfos)
            foreach (var record in file.Rooms)
            {
                if (record.GlobalId != info.RoomId)
                    continue;
                m_HangupRoomGlobalID = info.RoomId;
                if (GetRoomData(info.RoomId) == null)
                    _roomsById[info.RoomId] = new LevelRoomData(this, record, info);
                else
                    GameLog.LogError($"room {info.RoomId} of {level.RoomConfig} comes twice");
            }
        foreach (var (_, room) in _roomsById)
            room.InitLink();
    }
}
