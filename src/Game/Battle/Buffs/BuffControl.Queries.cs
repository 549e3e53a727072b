using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs;

// Queries for the actor's buffs. Methods that count buffs, or find one by id or hash, include disabled and ended buffs.
public sealed partial class BuffControl
{
    // Reused by GetSyncData, so its result is only valid until the next call.
    private readonly List<BuffSyncData> _syncDataBuffer = [];

    public int BuffCount => m_BuffList.Count;

    public static bool IsBuffBreakSkill(BUFF_TYPE type) => BuffTypeDefinition.Get(type).HasTraits(BuffTraits.InterruptsSkill);

    /// <summary>Returns whether buffs of this type prevent their owner from acting.</summary>
    public static bool IsBuffLoseControl(BUFF_TYPE type) => BuffTypeDefinition.Get(type).HasTraits(BuffTraits.TakesControl);

    /// <summary>Returns whether the type is reserved for buffs from equipment and scripts.</summary>
    public static bool IsEquipBuff(BUFF_TYPE type) => type is >= BUFF_TYPE.EquipMinBuff and <= BUFF_TYPE.EquipMaxBuff;

    /// <summary>
    /// Returns the internal list of buffs. Buffs are pooled, so do not keep references to them across logic steps. Store their hashes instead.
    /// </summary>
    public List<BaseBuff> GetAllBuffs() => m_BuffList;

    /// <summary>Returns whether the actor has an active buff of the given type.</summary>
    public bool HasBuff(int type) => GetFirstBuff(type) != null;

    public bool HasStunBuff() => HasActiveBuffWithTraits(BuffTraits.Stuns);

    /// <summary>Returns whether the actor has an active buff with all of the given traits.</summary>
    internal bool HasActiveBuffWithTraits(BuffTraits traits) =>
        m_BuffList.Find(traits, static (buff, traits) => buff.IsActive && BuffTypeDefinition.Get(buff.buffType).HasTraits(traits)) != null;

    /// <summary>Returns whether the actor has an active buff with the given id.</summary>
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

    /// <summary>
    /// Returns the highest skill level of the active buffs with the given id, or 0 if there are none. If casterId is 0, includes buffs from any caster.
    /// </summary>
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

    /// <summary>Returns the first active buff of the given type.</summary>
    public BaseBuff? GetFirstBuff(int type)
    {
        foreach (var buff in m_BuffList)
        {
            if ((int)buff.buffType == type && buff.IsActive)
                return buff;
        }
        return null;
    }

    /// <summary>Returns the buff with the given hash, or null. Also finds a buff that is just starting, so that its script can end it.</summary>
    public BaseBuff? GetBuffWithHash(int hash)
    {
        // Search backwards, because most searches are for recently added buffs.
        for (int i = m_BuffList.Count - 1; i >= 0; i--)
        {
            if (m_BuffList[i].m_HashCode == hash)
                return m_BuffList[i];
        }
        return _startingBuffs.Find(hash, static (buff, hash) => buff.m_HashCode == hash);
    }

    public BaseBuff? GetBuffWithId(int id) => m_BuffList.Find(id, static (buff, id) => buff.configId == id);

    /// <summary>Returns the buff that will absorb the next hit, or null.</summary>
    public DamageAvoidBuff? GetDamageAvoidBuff() =>
        (DamageAvoidBuff?)m_BuffList.Find(static buff => buff is { buffType: BUFF_TYPE.DamageAvoid, IsActive: true, IntValue: > 0 });

    /// <summary>Returns the unit that also takes damage when this actor is hit, or null if there is none.</summary>
    public BattleUnit? GetDamageJumpTarget() =>
        GetFirstBuff((int)BUFF_TYPE.DamageJump) is DamageJumpBuff buff ? m_Actor.CurScene?.GetUnit<BattleUnit>(buff.GetDamageJumpTargetId()) : null;

    /// <summary>Returns how much of the damage to this actor is also dealt to <see cref="GetDamageJumpTarget"/>, in thousandths.</summary>
    public int GetDamageJumpHurtRate() => GetFirstBuff((int)BUFF_TYPE.DamageJump)?.IntValue ?? 0;

    /// <summary>Returns how long the actor will remain petrified or frozen, in ms.</summary>
    public int GetHardTime() => GetMaxTimeLeft(BuffTraits.FreezesAnimation);

    /// <summary>Returns the longest remaining time of the active buffs with the given traits, in ms.</summary>
    internal int GetMaxTimeLeft(BuffTraits traits)
    {
        int time = 0;
        foreach (var buff in m_BuffList)
        {
            if (buff.IsActive && BuffTypeDefinition.Get(buff.buffType).HasTraits(traits))
                time = Math.Max(time, buff.TimeLeft);
        }
        return time;
    }

    /// <summary>Returns the total bonus to an attribute from active buffs that convert one attribute into another.</summary>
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

    internal bool HasBuffFromAuraChain(int id, int rootAuraHash) =>
        m_BuffList.Find((id, rootAuraHash), static (buff, key) => !buff.IsDead && (buff.configId, buff.RootAuraHash) == key) != null;

    /// <summary>Returns the state of all buffs for the battle checksum.</summary>
    public BuffControlSyncData GetSyncData()
    {
        _syncDataBuffer.Clear();
        foreach (var buff in m_BuffList)
            _syncDataBuffer.Add(buff.GetSyncData());
        return new BuffControlSyncData(_syncDataBuffer);
    }
}
