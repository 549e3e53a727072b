using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>The description of the running level: its rooms as the server chose them, and its limits.</summary>
public partial class LevelData : IDispose
{
    private readonly OrderedMap<int, LevelRoomData> _rooms = new();
    private readonly BattleLevelInfo _info;

    /// <exception cref="FileNotFoundException">The rooms file or a scene file is missing.</exception>
    public LevelData(BattleInfo battleInfo)
    {
        _info = battleInfo.LevelInfo;
        LevelLimitTime = LimitInSeconds() * 1000;
        ReadHeroRules(battleInfo.LevelInfo);
        BuildRooms(battleInfo.LevelInfo);
    }

    /// <summary>How long the battle may last, in ms.</summary>
    public int LevelLimitTime { get; }

    public LevelRoomData? Current { get; private set; }

    /// <summary>The side of the current room through which the party came.</summary>
    public LevelScenePortalDirType come { get; private set; } = LevelScenePortalDirType.None;

    /// <summary>Where the HP that a guild's boss seems to have begins; 0 outside such battles.</summary>
    public int GuildFakeHpStart { get; private set; }

    /// <summary>The boss only seems to lose HP: the guild's real one is kept by the server.</summary>
    public bool IsFakeGuildBoss { get; private set; }

    /// <summary>Mystery attributes that work on every fighter of the level; null for none.</summary>
    public List<ItemSecretAttr>? MysteryRandList { get; private set; }

    // What the server adds to every monster's attributes, in thousandths
    public int MonsterAtkFactor => _info.MonsterAtkFactor;
    public int MonsterHpFactor => _info.MonsterHpFactor;
    public int MonsterDefFactor => _info.MonsterDefFactor;
    public int MonsterPhyDamageReduce => _info.MonsterPhyImmuneFactor;
    public int MonsterMagicDamageReduce => _info.MonsterMagicImmuneFactor;
    public int monsterHpCoefFactor => _info.MonsterHpCoefFactor;
    public int monsterGqFactor => _info.MonsterGqFactor;
    public int MonsterZmFactor => _info.MonsterZmFactor;
    public int MonsterTenacityFactor => _info.MonsterTenacityFactor;

    /// <summary>The music that the level plays.</summary>
    public string? BgMusic { get; set; }

    public LevelRoomData? GetRoomData(int globalId) => _rooms.TryGetValue(globalId, out var room) ? room : null;

    /// <summary>A new list, in the server's order.</summary>
    public List<LevelRoomData> GetAllRooms()
    {
        var all = new List<LevelRoomData>(_rooms.Count);
        foreach (var (_, room) in _rooms)
            all.Add(room);
        return all;
    }

    public void SetCurRoomData(int globalId)
    {
        if (Current != null)
            come = Current.GetDir(globalId);
        Current = GetRoomData(globalId);
    }

    public void Update(int delta) => Current?.Update(delta);

    public void Dispose()
    {
        foreach (var (_, room) in _rooms)
            room.Dispose();
        _rooms.Clear();
        Current = null;
        BgMusic = null;
    }

    private static int LimitInSeconds()
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        return BattleMain.Instance.GetLevelType() switch
        {
            BATTLE_LEVEL_TYPE.Qualifying3V3 => global.scuffleSingleTime,
            BATTLE_LEVEL_TYPE.DragonConference => global.brawlcrestTime,
            BATTLE_LEVEL_TYPE.TavrenPvp => global.tavrenSingleTime,
            _ => BattleMain.Instance.GetLevelConfig()?.limitTime ?? 0,
        };
    }

    private void BuildRooms(BattleLevelInfo level)
    {
        if (DataManager.GetContainer<RoomsConfig>().GetData(level.RoomConfig) is not { } file)
        {
            GameLog.LogError("level room database is null, roomConfig: " + level.RoomConfig);
            throw new FileNotFoundException("There is no rooms file " + level.RoomConfig);
        }
        foreach (var info in level.RoomInfos)
            foreach (var record in file.Rooms)
            {
                if (record.GlobalId != info.RoomId)
                    continue;
                if (GetRoomData(info.RoomId) == null)
                    _rooms[info.RoomId] = new LevelRoomData(this, record, info);
                else
                    GameLog.LogError($"room {info.RoomId} of {level.RoomConfig} comes twice");
            }
        foreach (var (_, room) in _rooms)
            room.InitLink();
    }
}
