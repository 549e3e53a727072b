using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Items;
using Netprotocol;

namespace Frameward.Game.Battle.Scene;

// Manages item drops. The drops exist only on this client and are not part of the battle state.
public partial class BattleScene
{
    /// <summary>If the reward of an endless battle is doubled, only items of this type drop twice.</summary>
    private const int ItemTypeAffectedByDoubleDrops = 2;

    /// <summary>Dead units whose drops have not been created yet.</summary>
    private readonly List<(ulong Uid, FVector3 Pos)> _pendingDrops = [];

    /// <summary>The positions of killed monsters, keyed by uid. An entry is removed when the server confirms the kill.</summary>
    private readonly OrderedMap<ulong, FVector3> m_MustKillMonsterPos = new();

    /// <summary>Whether the server has confirmed all kills so far. Only monsters listed in LevelConfig.requiredMonsters are considered.</summary>
    private bool m_IsMustKillMonsterSCBack => m_MustKillMonsterPos.Count == 0;

    /// <summary>Returns the internal list, not a copy.</summary>
    public List<BattleDrop> GetAllDrops() => m_Drops;

    /// <summary>Creates all drops that the server selected for a unit.</summary>
    public void CheckDropEnable(ulong uid, FVector3 pos)
    {
        var dropInfos = ClientPlayer.BattleLevelInfo?.DropList;
        for (int i = 0; i < dropInfos?.Count; i++)
            if (dropInfos[i].Uid == uid)
                foreach (var drop in dropInfos[i].Drops)
                    CreateDrop(drop, pos);
    }

    /// <summary>Records a unit's death and marks the unit's drops as pending. Does nothing if the death was already recorded.</summary>
    /// <remarks>The drops spawn after the death animation, or when <see cref="AllDropFly"/> is called.</remarks>
    internal void RecordDeathAndPendingDrops(ulong uid, FVector3 pos)
    {
        if (BattleMain.Instance.Statistics?.AddDeadEntity(uid) == true && HasDrops(uid) && !BattleManager.Instance.IsDragonConferenceLevel())
            _pendingDrops.Add((uid, pos));
    }

    /// <summary>Creates the pending drops of a dead unit. Does nothing if they have already been created.</summary>
    internal void SpawnPendingDrops(ulong uid, FVector3 pos)
    {
        if (_pendingDrops.RemoveAll(pending => pending.Uid == uid) > 0)
            CheckDropEnable(uid, pos);
    }

    /// <summary>Creates the drops of a dead monster after <c>playTime</c> ms.</summary>
    public void CheckMonsterDrop(BattleActor Owner, int playTime)
    {
        if (Owner is not BattleMonster monster || !HasDrops(monster.GetUid()))
            return;
        var pos = new FVector3(monster.GetPosition().x, monster.GetCacheBirthHeight(), monster.GetPosition().z);
        if (playTime < 1)
            SpawnPendingDrops(monster.GetUid(), pos);
        else
            SchedulePendingDrops("AfterDead_" + monster.EntityIndex, playTime, monster.GetUid(), pos);
    }

    public void MonsterAfterDead(ulong uid, FVector3 pos)
    {
        if (!BattleManager.Instance.IsDragonConferenceLevel())
            CheckDropEnable(uid, pos);
    }

    /// <summary>Stores where a monster died, so that its drops can be created there once the server confirms the kill.</summary>
    public void SetMustKillMonsterCSData(ulong uid, FVector3 pos)
    {
        // Ignore revived monsters that have already dropped their items.
        bool isFirst = _pendingDrops.RemoveAll(pending => pending.Uid == uid) > 0 || !HasDrops(uid);
        if (uid != 0 && isFirst)
            m_MustKillMonsterPos[uid] = pos;
    }

    /// <summary>Returns whether the game is waiting for the server to confirm the death of a monster listed in LevelConfig.requiredMonsters.</summary>
    public bool IsWaitingMustKillMonster() => !m_IsMustKillMonsterSCBack;

    /// <summary>
    /// Called when the server confirms the death of a monster listed in LevelConfig.requiredMonsters. Does nothing if the death was already confirmed.
    /// </summary>
    public void MustKillMonsterSCBack(ulong uid)
    {
        if (!m_MustKillMonsterPos.Remove(uid, out var pos))
            return;
        GameLog.LogWarning($"must kill monster get server back, uid: {uid}");
        MonsterAfterDead(uid, pos);
        if (BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Finish)
            return;
        AllDropFly();
        if (m_IsMustKillMonsterSCBack)
            BattleManager.Instance.DisconnectNetwork();
    }

    /// <summary>Spawns the reward items of an endless battle at its treasure chest. <c>id</c> is the reward tier.</summary>
    public void ShowGreedDrop(int id)
    {
        if (BattleMain.Instance.GetLevelType() != BATTLE_LEVEL_TYPE.INSTANCE_76 || BattleMain.Instance.Battle is not EndlessBattle battle)
            return;
        if (GetTypeNpc(NPCFuncType.CloisterOfGreedChest) is not { } chest || ClientPlayer.BattleLevelInfo is not { } info)
            return;
        if (battle.isGainBuff && DataManager.GetContainer<GreedWindingsConfig>().GetDataById(id + 1) is { } next)
            id = next.id;
        CreateGreedDrop(id, info, chest.GetPosition(), false);
        if (battle.isDoubleReward)
            CreateGreedDrop(id, info, chest.GetPosition(), true);
    }

    public void CreateGreedDrop(int id, BattleInfo battleInfo, FVector3 pos, bool isDouble)
    {
        foreach (var reward in battleInfo.WantMoreDropInfo)
            if (reward.Id == id)
                foreach (var drop in reward.Drops)
                    if (!isDouble || CanRewardBeDoubled(drop))
                        CreateDrop(drop, pos);
    }

    /// <summary>Collects all remaining drops, including those that are still falling or have not been created yet.</summary>
    public void AllDropFly()
    {
        foreach (var (uid, pos) in _pendingDrops)
            CheckDropEnable(uid, pos);
        _pendingDrops.Clear();
        bool isTowerLevel = BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.TowerClimbing_70;
        for (int i = 0; i < m_Drops.Count; i++)
        {
            // Skip drops that have already been collected. They stay in the list until the next logic step.
            var drop = m_Drops[i];
            if (!drop.IsExist())
                continue;
            if (isTowerLevel)
                drop.PlayFlayEffectToFixBox();
            else
                drop.PlayFlyEffect();
            drop.PickUp();
        }
    }

    /// <summary>Carries over unconfirmed kills from the previous room. Their drops will appear at the local hero's current position.</summary>
    private void TransferUnconfirmedKills(BattleScene lastScene)
    {
        foreach (var (mustKillMonsterUId, _) in lastScene.m_MustKillMonsterPos)
            m_MustKillMonsterPos[mustKillMonsterUId] = MainActor?.GetPosition() ?? FVector3.zero;
        lastScene.m_MustKillMonsterPos.Clear();
    }

    private static bool HasDrops(ulong uid)
    {
        var dropInfos = ClientPlayer.BattleLevelInfo?.DropList;
        for (int i = 0; i < dropInfos?.Count; i++)
            if (dropInfos[i].Uid == uid)
                return true;
        return false;
    }

    private static bool CanRewardBeDoubled(DropEntityInfo drop) =>
        drop.Type == (int)DROP_TYPE.OBJECT_TYPE_NORMAL && DataManager.GetContainer<ItemsConfig>()
            .GetData(drop.Id) is { itemType: ItemTypeAffectedByDoubleDrops };

    // The timer runs at game speed and pauses with the game. Kept as a separate method so that the closure is only allocated for monsters with drops.
    private void SchedulePendingDrops(string timer, int ms, ulong uid, FVector3 pos) =>
        BTimerManager.Instance.AddRealTimer(timer, ms, () => SpawnPendingDrops(uid, pos));

    private void CreateDrop(DropEntityInfo info, FVector3 pos)
    {
        var data = new LevelDropData(info, pos.vector3);
        if (data.CanShow)
            m_Drops.Add(new BattleDrop(data, RegionNode, this));
    }
}
