using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Buffs that the server grants to groups of units: plain grants replace the last ones, unique ones reach each unit once.</summary>
public sealed class SystemAddBuffFrame : FrameSyncCmd
{
    private static readonly ServerBuffAttachType[] _groups =
        [ServerBuffAttachType.AllHero, ServerBuffAttachType.Boss, ServerBuffAttachType.EliteMonster, ServerBuffAttachType.AllMonster];

    private readonly List<BattleBuffInfo> _plain = [], _unique = [];
    private long _buffs;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.SystemAddBuff;

    public override IMessage GetInputData() => new FrameSyncAddBuffNet();

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncAddBuffNet)message!;
        _buffs = 0;
        Take(payload.BuffList, _plain, isUnique: false);
        Take(payload.UniBuffList, _unique, isUnique: true);
    }

    public override void FireCommand()
    {
        if (BattleMain.Instance.BattleLevel is not { } level || level.GetCurScene() is not { } scene || !FrameSyncMgr.Instance.Supply.TryTakeOfServer((int)_buffs))
            return;
        foreach (var group in _groups)
            ReplacePlain(level, group, FindTargets(scene, group));
        foreach (var group in _groups)
            GrantUnique(level, group, FindTargets(scene, group));
    }

    private void Take(IEnumerable<BattleBuffInfo> grants, List<BattleBuffInfo> taken, bool isUnique)
    {
        taken.Clear();
        foreach (var grant in grants)
        {
            if (isUnique && taken.Exists(earlier => earlier.AttachType == grant.AttachType && earlier.BuffUid == grant.BuffUid))
                continue;
            long stacks = Math.Max(1, grant.Count);
            if (_buffs + stacks > PeerBounds.MostServerBuffs)
            {
                GameLog.LogError($"SystemAddBuff: more than {PeerBounds.MostServerBuffs} buffs, left out from {grant.BuffId} on");
                return;
            }
            _buffs += stacks;
            taken.Add(grant);
        }
    }

    private void ReplacePlain(BattleLevel level, ServerBuffAttachType group, List<BattleActor> targets)
    {
        if (level.GetServerBuffs(group) is not { } granted)
            return;
        foreach (var target in targets)
            if (target.IsAlive())
                target.BuffController.SetBuffsDead(granted);
        granted.Clear();
        foreach (var grant in _plain)
        {
            for (int i = 0; i < grant.Count && grant.AttachType == (int)group; i++)
            {
                level.AddLevelBuff((int)group, grant.BuffId);
                foreach (var target in targets)
                    BuffControl.TryAddBuff(grant.BuffId, 0, 0, target, target, false, null);
            }
        }
    }

    private void GrantUnique(BattleLevel level, ServerBuffAttachType group, List<BattleActor> targets)
    {
        level.GetUniServerBuffs(group)?.Clear();
        foreach (var grant in _unique)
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
        bool isAnyKind = group == ServerBuffAttachType.AllMonster;
        return [.. scene.GetAllMonster().FindAll(monster => (isAnyKind || monster.monsterType == MONSTER_TYPE.Elite) && monster.IsEnemy(scene.PartyCamp))];
    }
}
