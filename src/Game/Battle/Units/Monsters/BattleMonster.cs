using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units.Monsters;

/// <summary>A monster of any kind, such as a boss, a summoned monster, or an invisible monster that casts skills for its master.</summary>
public sealed partial class BattleMonster : BattleActor
{
    /// <summary>The logic frame in which the monster was created, if it was created to cast a skill for its master. Otherwise, -1.</summary>
    public int createFrame = -1;

    /// <summary>
    /// Id of the skill that the AI last tried to select, or a negative value if there was none. Reset each time a sync checksum has been calculated.
    /// </summary>
    public int aiCheckFreeSkillId = -1;

    /// <summary>
    /// Whether the monster was able to cast <see cref="aiCheckFreeSkillId"/>: 1 = yes, 0 = no, -1 = not checked. Reset each time a checksum has been
    /// calculated.
    /// </summary>
    public int aiCheckCanFreeSkill = -1;

    /// <summary>Whether the AI has tried to select a skill since the last checksum was calculated.</summary>
    public bool isCallCondition_IsCanUseSkill;

    /// <summary>The monster's displacement for each logic step in which it was pushed. Part of the checksum.</summary>
    public readonly List<FVector3> m_UpdateDistList = [];

    /// <summary>The push distance that remained after each displacement in <see cref="m_UpdateDistList"/>. Included in the checksum.</summary>
    public readonly List<FFactor> m_LeftPushDis = [];

    private readonly SnapshotWriter _knockbackOffsetWriter = new(), _remainingKnockbackWriter = new();
    private int _writtenOffsetCount, _writtenRemainingCount;
    /// <summary>The regions that the monster has entered, left or stayed in during this logic step, except portals.</summary>
    private readonly List<RegionTriggerInfo> m_TriggerRegionInfos = [];
    /// <summary>The monster's radius in ten-thousandths of a metre. Scripts use it when they search for units in a sector.</summary>
    private FFactor m_HurtRadius = FFactor.zero;

    /// <summary>Attributes of the monster. Never null.</summary>
    public BattleAttribute Attr => UnitData.Attr!;

    public LevelMonsterData monsterData { get; private set; } = null!;
    public MONSTER_TYPE monsterType { get; private set; }
    public BattleHpStyle HpStyle { get; private set; }
    public int MonsterLevel { get; private set; }
    public int ShowLevel { get; private set; }

    /// <summary>Whether the monster is ignored when checking if all monsters in the scene are dead.</summary>
    public bool IsIgnoreMonsterClean { get; private set; }

    /// <summary>The monster's chaos gauge, which heroes fill by hitting the monster. Null in PvP battles.</summary>
    public ChaosControl? ChaosControl { get; private set; }

    /// <summary>Whether the AI is enabled. An enabled AI can still be paused, for example while the monster is grabbed.</summary>
    internal bool cacheAi { get; private set; }

    internal bool IsAiSuspendedByGrab { get; set; }

    public override bool AIEnable
    {
        get => cacheAi && !IsAiSuspendedByGrab && !IsReadyDead() && BattleMain.Instance.Battle is not { IsFightInterrupted: true };
        set => cacheAi = value;
    }

    private MonsterConfig Config => monsterData.config;

    /// <summary>Returns the monster's uid from the battle data. All summoned monsters have the uid 0.</summary>
    public override ulong GetUid() => monsterData.uid;
    public override int GetLevel() => MonsterLevel;
    public override FFactor GetHurtRadius() => m_HurtRadius;
    public bool IsIgnoreMonsterClear() => IsIgnoreMonsterClean;

    /// <summary>Returns whether the monster is an enemy in a DragonConference level and was not summoned by another unit.</summary>
    public bool IsDrangonConferenceMain() =>
        BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.DragonConference && !HasMaster() && IsEnemy(CurScene.MainActor);

    public bool IsCindralLevel() => BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Cindral;

    /// <summary>Returns whether the monster is enraged. A monster of type Summon shares this state with its hero.</summary>
    public override bool IsAngrying() => monsterType == MONSTER_TYPE.Summon && GetRootMaster() is BattleHero hero ? hero.IsAngrying() : base.IsAngrying();

    public void ResetLevel(int level)
    {
        MonsterLevel = ShowLevel = level;
        ResetNameFormat(GetLocalizedName(_currentAppearance));
    }

    /// <summary>Restores the monster to full HP. Call this after changing its attributes.</summary>
    public void ResetAttr() => Attr.ResetHpAndMp();

    public override FBox3 GetWorldHurtBox()
    {
        if (!m_StaticHurtBox.IsValid)
            m_StaticHurtBox = CreateBox(Config.staticHurtBoxOffsets, Config.staticHurtBoxSizes) is { IsValid: true } own ? own : FallbackHurtBox;
        return UpdateWorldHurtBox();
    }

    public static string GetBehaviorTreeName(MonsterConfig config) => string.IsNullOrEmpty(config.aiMod) ? "default" : config.aiMod;

    /// <summary>Runs one logic step. Returns false if the monster is dead or in hitstop.</summary>
    public override bool UpdateLogic(int delta)
    {
        if (!base.UpdateLogic(delta))
            return false;
        if (Agent == null && Avatar.m_RootTransform is { } root)
        {
            Agent = root.Add<MainAgent>();
            Agent.Bind(this, GetBehaviorTreeName(Config));
        }
        if (AIEnable)
            Agent?.UpdateLogic(delta);
        ChaosControl?.UpdateLogic(delta);
        return true;
    }

    public override void Move(FFactor angle, bool isRun, bool isEscape)
    {
        if (BattleMain.Instance.Battle is { } battle && battle.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        if (StateController.CanMove() || StateController.CanChangeDirection())
            base.Move(angle, isRun, isEscape);
    }

    public override void CheckTriggers()
    {
        var portal = default(RegionTriggerInfo);
        CurScene.OnTriggerRegionEntity(this, m_TriggerRegionInfos, ref portal);
        ShowRegionEffects();
    }

    public override void AddHatred(BattleActor hatred, FFactor value) =>
        HatredsDictionary[hatred] = (HatredsDictionary.TryGetValue(hatred, out int currentHatred) ? currentHatred : 0) + value.integer;

    /// <summary>
    /// Returns the living attacker with the given threat rank, where 1 is the lowest threat. If the rank is too high, returns the attacker with the highest
    /// threat. Removes dead attackers from the list.
    /// </summary>
    public override BattleActor? GetHatredBySortIndex(int index)
    {
        var attackersByHatred = ObjectPool<List<(BattleActor Actor, int Hatred)>>.Alloc();
        foreach (var (actor, hatred) in HatredsDictionary)
            if (actor.IsAlive())
                attackersByHatred.Add((actor, hatred));
            else
                HatredsDictionary.Remove(actor);
        StableSort.Sort(attackersByHatred, static (a, b) => a.Hatred.CompareTo(b.Hatred));
        var found = attackersByHatred.Count == 0 ? null : attackersByHatred[Math.Clamp(index, 1, attackersByHatred.Count) - 1].Actor;
        ObjectPool<List<(BattleActor Actor, int Hatred)>>.Free(attackersByHatred);
        return found;
    }

    public BattleActorSyncCheckData GetSyncData()
    {
        var data = CreateCommonSyncData();
        data.name = Config.name ?? "";
        data.cId = Config.id;
        data.fs = FreeSkills;
        (data.hdis, data.lpd) = FormatRecordedKnockbacks();
        if (HasMaster())
            data.scs = CasterSkillId;
        if (monsterType == MONSTER_TYPE.Invisible)
        {
            data.ics = aiCheckFreeSkillId;
            data.cfis = aiCheckCanFreeSkill;
            data.isAiF = isCallCondition_IsCanUseSkill;
            data.isAiEnable = AIEnable ? 1 : 0;
            data.cf = createFrame;
        }
        aiCheckFreeSkillId = aiCheckCanFreeSkill = -1;
        isCallCondition_IsCanUseSkill = false;
        return data;
    }

    public override void Dispose()
    {
        ClearIdAvatarChangeTimer();
        if (monsterType == MONSTER_TYPE.JobSummon && HasMaster() && CasterSkillId != 0)
            (GetMaster() as BattleUnit)?.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSummonMonsterDead, CasterSkillId);
        DisposeVisuals();
        base.Dispose();
        ChaosControl?.Dispose();
        ChaosControl = null;
        monsterData.Dispose();
    }

    /// <summary>Returns the recorded knockback distances as text for the checksum. The text is cached, so each call only formats the new entries.</summary>
    private (ReadOnlyMemory<byte> Offsets, ReadOnlyMemory<byte> Remaining) FormatRecordedKnockbacks()
    {
        while (_writtenOffsetCount < m_UpdateDistList.Count)
            _knockbackOffsetWriter.AppendKnockbackOffset(m_UpdateDistList[_writtenOffsetCount++]);
        while (_writtenRemainingCount < m_LeftPushDis.Count)
            _remainingKnockbackWriter.AppendRemainingKnockback(m_LeftPushDis[_writtenRemainingCount++]);
        return (_knockbackOffsetWriter.Text, _remainingKnockbackWriter.Text);
    }

    /// <summary>Reports the monster's death to the server in levels with an entry cost.</summary>
    private void ReportKillToServerIfRequired()
    {
        if (ClientPlayer.IsSendFinishBattle || BattleMain.Instance.GetLevelConfig() is not { } level)
            return;
        ulong uid = GetUid();
        bool isMustKill = level.levelType != (int)BATTLE_LEVEL_TYPE.DragonConference && BattleHelper.GetArrayIndex(level.requiredMonsters, Config.id) >= 0;
        if (uid == 0 || level.costItemType != 1 && level.costTimesType != 1)
            return;
        if (isMustKill)
        {
            // The drops appear once the server confirms the kill.
            CurScene.SetMustKillMonsterCSData(uid, new FVector3(m_Position.x, m_OriginHeight, m_Position.z));
            GameLog.LogWarning($"must kill monster send to server, uid: {uid}");
        }
        NetLogicBattle.Instance.C2S_KillMonsterReqNet(uid, isMustKill);
    }
}
