using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>
/// Sent by the server to add buffs to groups of units. First removes the buffs that the server added earlier, unless they have a unique id. A buff whose unique
/// id is already present is not added again.
/// </summary>
public sealed class SystemAddBuffFrame : FrameSyncCmd
{
    private static readonly ServerBuffAttachType[] _targetGroups =
        [ServerBuffAttachType.AllHero, ServerBuffAttachType.Boss, ServerBuffAttachType.EliteMonster, ServerBuffAttachType.AllMonster];

    private readonly List<BattleBuffInfo> _nonUniqueBuffs = [], _uniqueBuffs = [];
    private long _buffCount;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.SystemAddBuff;

    public override IMessage GetInputData() => new FrameSyncAddBuffNet();

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncAddBuffNet)message!;
        _buffCount = 0;
        CollectAcceptedBuffs(payload.BuffList, _nonUniqueBuffs, isUnique: false);
        CollectAcceptedBuffs(payload.UniBuffList, _uniqueBuffs, isUnique: true);
    }

    public override void FireCommand()
    {
        if (BattleMain.Instance.BattleLevel is not { } level || level.GetCurScene() is not { } scene
            || !FrameSyncMgr.Instance.CommandBudget.TrySpendServerBudget((int)_buffCount))
            return;
        // Remove the old buffs of all groups first. A unit can belong to several groups, and would otherwise lose buffs that were just added.
        foreach (var group in _targetGroups)
            RemoveBuffsWithoutUniqueIds(level, group, FindTargets(scene, group));
        foreach (var group in _targetGroups)
            AddBuffsWithoutUniqueIds(level, group, FindTargets(scene, group));
        foreach (var group in _targetGroups)
            AddBuffsWithUniqueIds(level, group, FindTargets(scene, group));
    }

    private void CollectAcceptedBuffs(IEnumerable<BattleBuffInfo> grants, List<BattleBuffInfo> accepted, bool isUnique)
    {
        accepted.Clear();
        foreach (var grant in grants)
        {
            if (isUnique && accepted.Exists(earlier => earlier.AttachType == grant.AttachType && earlier.BuffUid == grant.BuffUid))
                continue;
            long stacks = Math.Max(1, grant.Count);
            if (_buffCount + stacks > BattleLimits.MaxBuffsPerServerCommand)
            {
                GameLog.LogError($"SystemAddBuff: more than {BattleLimits.MaxBuffsPerServerCommand} buffs, so all from buff {grant.BuffId} on are ignored");
                return;
            }
            _buffCount += stacks;
            accepted.Add(grant);
        }
    }

    private static void RemoveBuffsWithoutUniqueIds(BattleLevel level, ServerBuffAttachType group, List<BattleActor> targets)
    {
        if (level.GetServerBuffIds(group) is not { } granted)
            return;
        foreach (var target in targets)
            if (target.IsAlive())
                target.BuffController.SetBuffsDead(granted);
        granted.Clear();
    }

    private void AddBuffsWithoutUniqueIds(BattleLevel level, ServerBuffAttachType group, List<BattleActor> targets)
    {
        foreach (var grant in _nonUniqueBuffs)
        {
            for (int i = 0; i < grant.Count && grant.AttachType == (int)group; i++)
            {
                level.AddLevelBuff((int)group, grant.BuffId);
                foreach (var target in targets)
                    BuffControl.TryAddBuff(grant.BuffId, 0, 0, target, target, false, null);
            }
        }
    }

    private void AddBuffsWithUniqueIds(BattleLevel level, ServerBuffAttachType group, List<BattleActor> targets)
    {
        level.GetServerBuffsWithUniqueIds(group)?.Clear();
        foreach (var grant in _uniqueBuffs)
        {
            if (grant.AttachType != (int)group)
                continue;
            level.AddServelUniBuff((int)group, grant.BuffUid, grant.BuffId, grant.Count);
            foreach (var target in targets)
                target.BuffController.ApplyUniBuffInfo(grant.BuffUid, grant.BuffId, grant.Count);
        }
    }

    private static List<BattleActor> FindTargets(BattleScene scene, ServerBuffAttachType group)
    {
        if (group == ServerBuffAttachType.AllHero)
            return [.. scene.GetAllHeros()];
        if (group == ServerBuffAttachType.Boss)
            return [.. scene.GetAllMonster().FindAll(monster => monster.monsterType == MONSTER_TYPE.Boss)];
        bool includesAllMonsters = group == ServerBuffAttachType.AllMonster;
        return [.. scene.GetAllMonster().FindAll(monster => (includesAllMonsters || monster.monsterType == MONSTER_TYPE.Elite)
            && monster.IsEnemy(scene.FirstPlayerCamp))];
    }
}
