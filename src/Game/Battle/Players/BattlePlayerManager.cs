using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Players;

/// <summary>Manages the players of a battle. They are stored in the same order as in the battle setup.</summary>
public partial class BattlePlayerManager : Singleton<BattlePlayerManager>
{
    private readonly List<BattlePlayer> m_BattlePlayerList = [];
    private readonly OrderedMap<int, BattlePlayer> m_PlayerSeatDic = new();

    /// <summary>
    /// Seats of all human players who have not permanently left. Unlike the list of players, this list is kept between the rounds of a team battle.
    /// </summary>
    private readonly List<int> _occupiedSeats = [];

    private readonly List<int> _disconnectedSeats = [];

    private BattlePlayer? m_MainPlayer;
    private bool m_IsMultiply;

    /// <summary>Creates the players from the battle setup. All clients must create them in the same order.</summary>
    public void InitPlayers()
    {
        if (ClientPlayer.BattleLevelInfo?.PlayerList is not { } players)
        {
            GameLog.LogErrorFormat("BattleLevelInfo err!");
            return;
        }
        Dispose();
        bool hasTeams = BattleMain.Instance.GetLevelType() is BATTLE_LEVEL_TYPE.Qualifying3V3 or BATTLE_LEVEL_TYPE.TavrenPvp;
        for (int i = 0; i < players.Count; i++)
        {
            if (hasTeams)
                players[i].Camp = i < 3 ? 0 : 1;
            CreatePlayer(new PlayerData(players[i]));
            if (players[i].BattleRobotInfo == null)
                _occupiedSeats.Add(players[i].Seat);
        }
        m_IsMultiply = players.Count > 1;
        ReportPlayModeStart();
    }

    public BattlePlayer CreatePlayer(PlayerData data)
    {
        var player = new BattlePlayer { Data = data };
        player.GenerateLogData();
        AddPlayer(player, data, data.Uid == ClientPlayer.PlayerId);
        return player;
    }

    /// <summary>Clears the player list before the first round of a tavern battle. The battle mode then adds the characters of each round.</summary>
    public void ResetDataByTavren()
    {
        m_BattlePlayerList.Clear();
        m_PlayerSeatDic.Clear();
    }

    public void AddPlayerByTavren(BattlePlayer player, int selfCamp)
    {
        if (player.Data is { } data)
            AddPlayer(player, data, (int)data.Camp == selfCamp);
    }

    /// <summary>Makes the local player the main player again when a tavern battle ends.</summary>
    public void SetMainPlayerByTavren(BattlePlayer? player) => m_MainPlayer = player;

    public void RemovePlayerByTavren(BattleHero hero)
    {
        if (m_BattlePlayerList.Find(player => player.Hero == hero) is not { Data: { } data } owner)
            return;
        m_BattlePlayerList.Remove(owner);
        m_PlayerSeatDic.Remove(data.Seat);
    }

    public List<BattlePlayer> GetAllPlayers() => m_BattlePlayerList;
    public int GetPlayerCount() => m_BattlePlayerList.Count;
    /// <summary>Returns the local player or, in a tavern battle, the character currently fighting for the local player.</summary>
    public BattlePlayer? GetMainPlayer() => m_MainPlayer;

    /// <summary>Returns the seat of the local player, or -1 for a spectator.</summary>
    public int GetMainPlayerSeat() => m_MainPlayer?.Data?.Seat ?? -1;

    /// <summary>Seat of the client that sends buff and script commands on behalf of all players.</summary>
    internal int ScriptCommandSenderSeat => BattleLimits.GetScriptCommandSenderSeat(_occupiedSeats);

    /// <summary>Whether several human players are still in the battle.</summary>
    internal bool HasSeveralHumanPlayers => _occupiedSeats.Count > 1;

    internal bool IsScriptCommandSender => GetMainPlayerSeat() == ScriptCommandSenderSeat;

    public BattlePlayer? GetPlayerBySeat(int seat) => m_PlayerSeatDic.TryGetValue(seat, out var player) ? player : null;

    public BattlePlayer? GetPlayerByUid(ulong uid)
    {
        foreach (var player in m_BattlePlayerList)
            if (player.Data?.Uid == uid)
                return player;
        return null;
    }

    public BattlePlayer? GetPlayerByRoleId(ulong roleId)
    {
        foreach (var player in m_BattlePlayerList)
            if (player.Data?.RoleId == roleId)
                return player;
        return null;
    }

    public BattleHero? GetAliveHero() => m_BattlePlayerList.Find(player => player.Hero is { } hero && hero.IsAlive())?.Hero;
    public bool IsAllPlayerDead() => m_BattlePlayerList.TrueForAll(player => player.Hero is { } hero && hero.IsDead());
    public bool IsPlayerDead(ulong uid) => GetPlayerByUid(uid) is not { } player || player.Hero is { } hero && hero.IsDead();

    /// <summary>Returns whether the local player has the lowest seat number of all players.</summary>
    public bool IsSelfFirstSeatPlayer()
    {
        BattlePlayer? first = null;
        foreach (var player in m_BattlePlayerList)
            if (first == null || player.Data?.Seat < first.Data?.Seat)
                first = player;
        return first != null && first == m_MainPlayer;
    }

    public void SetIsMultiply(bool isMultiply) => m_IsMultiply = isMultiply;
    public bool IsMultiPlayer() => m_IsMultiply;

    /// <summary>Frees the seat of a player who has permanently left. Does not remove the player from the player list.</summary>
    internal void ReleaseSeat(int seat) => _occupiedSeats.RemoveAll(occupied => occupied == seat);

    /// <summary>Stores whether a player is connected, and shows or hides the disconnect icon above the player's hero.</summary>
    internal void SetConnected(int seat, bool isConnected)
    {
        _disconnectedSeats.Remove(seat);
        if (!isConnected)
            _disconnectedSeats.Add(seat);
        if (GetPlayerBySeat(seat)?.Hero is { } hero)
            UpdateDisconnectIcon(hero);
    }

    /// <summary>Shows the disconnect icon if the hero's player is disconnected. Otherwise, hides it.</summary>
    internal void UpdateDisconnectIcon(BattleHero hero)
    {
        if (hero.IsExist())
            hero.OfflineStatus(!_disconnectedSeats.Contains(hero.GetSeat()));
    }

    public void PlayerLeaveUid(ulong uid)
    {
        if (GetPlayerByUid(uid) is { } player)
            m_BattlePlayerList.Remove(player);
        foreach (var (seat, playerInSeat) in m_PlayerSeatDic)
        {
            if (playerInSeat.Data?.Uid != uid)
                continue;
            m_PlayerSeatDic.Remove(seat);
            return;
        }
    }

    /// <summary>Removes a player from the player list. <see cref="GetPlayerBySeat"/> can still find the player.</summary>
    public void PlayerLeaveRoleId(ulong roleId)
    {
        if (GetPlayerByRoleId(roleId) is { } player)
            m_BattlePlayerList.Remove(player);
    }

    public void Dispose()
    {
        foreach (var player in m_BattlePlayerList)
            player.Dispose();
        m_BattlePlayerList.Clear();
        m_PlayerSeatDic.Clear();
        _occupiedSeats.Clear();
        _disconnectedSeats.Clear();
        m_MainPlayer = null;
        playerFilpCardData.Clear();
        battleFinishData = null;
    }

    private void AddPlayer(BattlePlayer player, PlayerData data, bool isMain)
    {
        if (!m_BattlePlayerList.Contains(player))
            m_BattlePlayerList.Add(player);
        m_PlayerSeatDic[data.Seat] = player;
        if (!isMain)
            return;
        player.IsMain = true;
        m_MainPlayer = player;
    }
}
