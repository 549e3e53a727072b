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

// Loot. The server has listed what each unit leaves; what lies about is this client's own affair and no part of the battle.
public partial class BattleScene
{
    /// <summary>The kind of item that a doubled greed reward drops again.</summary>
    private const int DoubledRewardItemType = 2;

    /// <summary>The dead whose loot has yet to fall.</summary>
    private readonly List<(ulong Uid, FVector3 Pos)> _pendingDrops = [];

    /// <summary>Where the loot of those will fall whose death the server has yet to confirm, by uid.</summary>
    private readonly OrderedMap<ulong, FVector3> m_MustKillMonsterPos = new();

    /// <summary>The server has confirmed all that it has to.</summary>
    private bool IsMustKillMonsterSCBack => m_MustKillMonsterPos.Count == 0;

    /// <summary>The live list.</summary>
    public List<BattleDrop> GetAllDrops() => m_Drops;

    /// <summary>Lets fall what the server has listed for a unit.</summary>
    public void CheckDropEnable(ulong uid, FVector3 pos)
    {
        var dropInfos = ClientPlayer.BattleLevelInfo?.DropList;
        for (int i = 0; i < dropInfos?.Count; i++)
            if (dropInfos[i].Uid == uid)
                foreach (var drop in dropInfos[i].Drops)
                    CreateDrop(drop, pos);
    }

    /// <summary>Counts a death for the report to the server, and only that wins its loot.</summary>
    /// <remarks>The loot falls when it looks best, or at the latest when all that is left flies home.</remarks>
    internal void RecordDeath(ulong uid, FVector3 pos)
    {
        if (BattleMain.Instance.Statistics?.AddDeadEntity(uid) == true && HasDrops(uid) && !BattleManager.Instance.IsDragonConferenceLevel())
            _pendingDrops.Add((uid, pos));
    }

    /// <summary>Lets the loot of a counted death fall, once.</summary>
    internal void SpawnPendingDrops(ulong uid, FVector3 pos)
    {
        if (_pendingDrops.RemoveAll(pending => pending.Uid == uid) > 0)
            CheckDropEnable(uid, pos);
    }

    /// <summary>Lets a dying monster's drops fall after so many ms.</summary>
    public void CheckMonsterDrop(BattleActor Owner, int playTime)
    {
        if (Owner is not BattleMonster monster || !HasDrops(monster.GetUid()))
            return;
        var pos = new FVector3(monster.GetPosition().x, monster.GetCacheBirthHeight(), monster.GetPosition().z);
        if (playTime < 1)
            SpawnPendingDrops(monster.GetUid(), pos);
        else
            SpawnPendingDropsLater("AfterDead_" + monster.EntityIndex, playTime, monster.GetUid(), pos);
    }

    public void MonsterAfterDead(ulong uid, FVector3 pos)
    {
        if (!BattleManager.Instance.IsDragonConferenceLevel())
            CheckDropEnable(uid, pos);
    }

    /// <summary>Notes a death that the server has to confirm, and where its drops will fall then.</summary>
    public void SetMustKillMonsterCSData(ulong uid, FVector3 pos)
    {
        // Who was raised and dies again has no loot left.
        bool isFirst = _pendingDrops.RemoveAll(pending => pending.Uid == uid) > 0 || !HasDrops(uid);
        if (uid != 0 && isFirst)
            m_MustKillMonsterPos[uid] = pos;
    }

    /// <summary>A monster has died whose death the server has yet to confirm.</summary>
    public bool IsWaitingMustKillMonster() => !IsMustKillMonsterSCBack;

    /// <summary>The server has confirmed a kill. The same answer again drops nothing more.</summary>
    public void MustKillMonsterSCBack(ulong uid)
    {
        if (!m_MustKillMonsterPos.Remove(uid, out var pos))
            return;
        GameLog.LogWarning($"must kill monster get server back, uid: {uid}");
        MonsterAfterDead(uid, pos);
        if (BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Finish)
            return;
        AllDropFly();
        if (IsMustKillMonsterSCBack)
            BattleManager.Instance.DisconnectNetwork();
    }

    /// <summary>Lets the chest of the endless level spill the reward of a step of greed.</summary>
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
                    if (!isDouble || IsDoubledReward(drop))
                        CreateDrop(drop, pos);
    }

    /// <summary>Picks up whatever still lies or flies about, or has yet to fall.</summary>
    public void AllDropFly()
    {
        foreach (var (uid, pos) in _pendingDrops)
            CheckDropEnable(uid, pos);
        _pendingDrops.Clear();
        bool isTowerLevel = BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.TowerClimbing_70;
        for (int i = 0; i < m_Drops.Count; i++)
        {
            // What was picked up is listed until the room's next step, and must not be booked twice.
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

    /// <summary>What the server confirms only now falls where the party has come in.</summary>
    private void TakeOverUnconfirmedKills(BattleScene lastScene)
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

    private static bool IsDoubledReward(DropEntityInfo drop) =>
        drop.Type == (int)DROP_TYPE.OBJECT_TYPE_NORMAL && DataManager.GetContainer<ItemsConfig>().GetData(drop.Id) is { itemType: DoubledRewardItemType };

    // Apart from its caller, so that deaths without loot make no closure.
    private void SpawnPendingDropsLater(string timer, int ms, ulong uid, FVector3 pos) =>
        BTimerManager.Instance.AddRealTimer(timer, ms, () => SpawnPendingDrops(uid, pos));

    private void CreateDrop(DropEntityInfo info, FVector3 pos)
    {
        var data = new LevelDropData(info, pos.vector3);
        if (data.CanShow)
            m_Drops.Add(new BattleDrop(data, RegionNode, this));
    }
}
