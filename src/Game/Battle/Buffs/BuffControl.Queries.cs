using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs;

// What others ask about the buffs. A buff "works" while it is enabled and has not ended; counts and look-ups take every listed one.
public sealed partial class BuffControl
{
    private readonly List<BuffSyncData> _syncList = [];

    public int BuffCount => m_BuffList.Count;

    public static bool IsBuffBreakSkill(BUFF_TYPE type) => BuffTypeInfo.Get(type).HasTraits(BuffTraits.BreaksSkill);

    public static bool IsBuffLoseControl(BUFF_TYPE type) => BuffTypeInfo.Get(type).HasTraits(BuffTraits.TakesControl);

    public static bool IsEquipBuff(BUFF_TYPE type) => type is >= BUFF_TYPE.EquipMinBuff and <= BUFF_TYPE.EquipMaxBuff;

    /// <summary>The live list. Buffs are reused: whoever wants one again in a later step keeps its hash.</summary>
    public List<BaseBuff> GetAllBuffs() => m_BuffList;

    /// <summary>Whether a buff of the type works on the actor.</summary>
    public bool HasBuff(int type) => GetFirstBuff(type) != null;

    public bool HasStunBuff() => HasActiveBuffWithTraits(BuffTraits.Stuns);

    /// <summary>Whether a working buff follows these rules.</summary>
    internal bool HasActiveBuffWithTraits(BuffTraits traits) =>
        m_BuffList.Find(traits, static (buff, traits) => buff.IsActive && BuffTypeInfo.Get(buff.buffType).HasTraits(traits)) != null;

    /// <summary>Whether a buff with that id works on the actor.</summary>
    public bool IsExitIdBuff(int id) => m_BuffList.Find(id, static (buff, id) => buff.IsActive && buff.configId == id) != null;

    public bool IsExitIdBuffByCaster(int buffId, int casterId) =>
        m_BuffList.Find((buffId, casterId), static (buff, key) => buff.IsActive && (buff.configId, buff.caster.EntityIndex) == key) != null;

    public int GetBuffCount(int id) => m_BuffList.CountMatches(id, static (buff, id) => buff.configId == id);

    public int GetCasterBuffCount(int id, int entityId) =>
        m_BuffList.CountMatches((id, entityId), static (buff, key) => (buff.configId, buff.caster.EntityIndex) == key);

    public int GetBuffCountWithType(int buffType, int subType) =>
        m_BuffList.CountMatches((buffType, subType), static (buff, key) => ((int)buff.buffType, buff.subType) == key);

    public int GetBuffCountWithType(int buffType, int subType, int entityId) =>
        m_BuffList.CountMatches((buffType, subType, entityId), static (buff, key) => ((int)buff.buffType, buff.subType, buff.caster.EntityIndex) == key);

    /// <summary>The highest level of the skills behind the working buffs of that id, 0 without any. Caster 0 stands for anybody.</summary>
    public int GetBuffLevel(int buffId, int casterId)
    {
        int level = 0;
        foreach (var buff in m_BuffList)
        {
            if (!buff.IsActive || buff.configId != buffId || casterId != 0 && buff.caster.EntityIndex != casterId)
                continue;
            var skill = buff.skillId == 0 ? null : DataManager.GetContainer<SkillsConfig>().GetData(buff.skillId);
            level = Math.Max(level, skill?.level ?? 1);
        }
        return level;
    }

    /// <summary>The first working buff of the type.</summary>
    public BaseBuff? GetFirstBuff(int type)
    {
        foreach (var buff in m_BuffList)
        {
            if ((int)buff.buffType == type && buff.IsActive)
                return buff;
        }
        return null;
    }

    public BaseBuff? GetBuffWithHash(int hash)
    {
        // From the end, since most are looked for when they have just come.
        for (int i = m_BuffList.Count - 1; i >= 0; i--)
        {
            if (m_BuffList[i].m_HashCode == hash)
                return m_BuffList[i];
        }
        return null;
    }

    public BaseBuff? GetBuffWithId(int id) => m_BuffList.Find(id, static (buff, id) => buff.configId == id);

    /// <summary>The buff that will take the next hit, or null.</summary>
    public DamageAvoidBuff? GetDamageAvoidBuff() =>
        (DamageAvoidBuff?)m_BuffList.Find(static buff => buff is { buffType: BUFF_TYPE.DamageAvoid, IsActive: true, IntValue: > 0 });

    /// <summary>Who takes a share of the actor's damage too, or null.</summary>
    public BattleUnit? GetDamageJumpTarget() =>
        GetFirstBuff((int)BUFF_TYPE.DamageJump) is DamageJumpBuff buff ? m_Actor.CurScene?.GetUnit<BattleUnit>(buff.GetDamageJumpTargetId()) : null;

    /// <summary>That share, in thousandths.</summary>
    public int GetDamageJumpHurtRate() => GetFirstBuff((int)BUFF_TYPE.DamageJump)?.IntValue ?? 0;

    /// <summary>For how many ms stone or ice still holds the actor.</summary>
    public int GetHardTime()
    {
        int time = 0;
        foreach (var buff in m_BuffList)
        {
            if (buff.IsActive && BuffTypeInfo.Get(buff.buffType).HasTraits(BuffTraits.FreezesPose))
                time = Math.Max(time, buff.TimeLeft);
        }
        return time;
    }

    /// <summary>How much of an attribute the working buffs have made from other attributes.</summary>
    public FFactor GetTransdAttrValue(int mainType, int subType)
    {
        var sum = FFactor.zero;
        foreach (var buff in m_BuffList)
        {
            if (buff.IsActive)
                sum += buff.GetTransdAttrValue(mainType, subType);
        }
        return sum;
    }

    public bool IsUnitInHalo(int entityId, int buffHash) => GetBuffWithHash(buffHash) is HaloBuff halo && halo.IsUnitInHalo(entityId);

    internal bool HasBuffFromHaloChain(int id, int haloChainHash) =>
        m_BuffList.Find((id, haloChainHash), static (buff, key) => !buff.IsDead && (buff.configId, buff.HaloChainHash) == key) != null;

    public BuffControlSyncData GetSyncData()
    {
        _syncList.Clear();
        foreach (var buff in m_BuffList)
            _syncList.Add(buff.GetSyncData());
        return new BuffControlSyncData(_syncList);
    }
}
