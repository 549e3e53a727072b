using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Session;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>The data of the current level: its time limit, its rules and the rooms that the server selected.</summary>
public sealed partial class LevelData : IDispose
{
    private const int NoRoomIndex = -1;

    private readonly OrderedMap<int, LevelRoomData> _roomsById = new();
    private readonly BattleLevelInfo _levelInfo;

    /// <exception cref="LevelLoadException">The rooms file or a scene file is missing.</exception>
    /// <exception cref="InvalidDataException">The server sent no level, or a level that exceeds the allowed size.</exception>
    public LevelData(BattleInfo battleInfo, bool createEnviroment = true)
    {
        _levelInfo = ValidateAndGetLevelInfo(battleInfo);
        LevelLimitTime = GetTimeLimitInSeconds() * 1000;
        (ClientPlayer.IsLiZhan, ClientPlayer.SpeedRaceTime, ClientPlayer.MaxDamage) = (_levelInfo.IsLizhan, _levelInfo.LevelTime, _levelInfo.MaxDamage);
        InitAttributeModifiers(battleInfo);
        foreach (var buff in _levelInfo.BuffList)
            AddServerBuff(buff);
        BuildRooms(_levelInfo);
        InitEnvironment(createEnviroment);
    }

    /// <summary>The time limit in ms. In team battles, it applies to each round separately.</summary>
    public int LevelLimitTime { get; set; }

    /// <summary>The number of rooms in the server's room list.</summary>
    public int count { get; private set; }

    public LevelRoomData? Current { get; private set; }

    /// <summary>Unused. The room that the party was in before the current one.</summary>
    public LevelRoomData? last { get; private set; }

    /// <summary>The side from which the party entered the current room.</summary>
    public LevelScenePortalDirType come { get; private set; } = LevelScenePortalDirType.None;

    public string? environmentPath { get; private set; }

    // Unused. Intended for levels with repeating rooms.
    public float m_HangupLoopMoveDis { get; private set; } // the distance by which a room is moved to reuse it as the next one
    public int m_HangupRoomGlobalID { get; private set; } // the id of the last room

    /// <summary>Whether the victory slow motion is still playing. The battle result is not shown until it ends.</summary>
    public bool IsPlayedBubbletTime { get; set; }

    /// <summary>The background music that is currently playing.</summary>
    public string? BgMusic { get; set; }

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public LevelRoomData? GetRoomData(int globalId) => _roomsById.TryGetValue(globalId, out var room) ? room : null;

    /// <summary>Returns a new list of all rooms, in the order of the server's room list.</summary>
    public List<LevelRoomData> GetAllRooms()
    {
        var all = new List<LevelRoomData>(_roomsById.Count);
        foreach (var (_, room) in _roomsById)
            all.Add(room);
        return all;
    }

    /// <summary>Returns a new list with the start room and all rooms to its right. If the rooms form a ring, each room is listed once.</summary>
    public List<LevelRoomData> GetRoomsRightwardFromStart()
    {
        var rooms = new List<LevelRoomData>();
        for (var room = GetRoomData(_levelInfo.StartRoomId); room != null && rooms.Count < count; room = room.Right)
            rooms.Add(room);
        return rooms;
    }

    /// <summary>Returns the index of the first room with an abyss monster, or -1 if there is none. The start room has index 0.</summary>
    public int GetShenYuanMonsterScene() =>
        Global.shenyuanMonsters is { } monsters ? GetRoomsRightwardFromStart().FindIndex(room => monsters.Any(room.SceneData.HasMonster)) : NoRoomIndex;

    /// <summary>Returns the monsters of all waves, sorted by room.</summary>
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

    /// <summary>Unused. Recreates all rooms. Does not dispose the old rooms, because their scenes can still refer to them.</summary>
    public void ResetHangupRoom(BattleInfo battleInfo)
    {
        Current = null;
        _roomsById.Clear();
        BuildRooms(ValidateAndGetLevelInfo(battleInfo));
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

    private static BattleLevelInfo ValidateAndGetLevelInfo(BattleInfo battleInfo)
    {
        if (battleInfo.LevelInfo is not { } level)
        {
            GameLog.LogErrorFormat("server {0} is null, levelIf: {1}", "LevelInfo", BattleMain.Instance.GetLevelConfig()?.id);
            throw new InvalidDataException("The server sent no level info");
        }
        if (BattleLimits.FindLimitViolation(battleInfo) is { } excess)
            throw new InvalidDataException("The battle info from the server exceeds a limit: " + excess);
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
                    GameLog.LogError($"room {info.RoomId} is listed twice, only its first entry in {level.RoomConfig} is used");
            }
        foreach (var (_, room) in _roomsById)
            room.InitLink();
    }
}
