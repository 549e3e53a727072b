using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A buff, as one skill or (skill 0) any other gives it. Fields ending in <c>Pvp</c> take their twin's place in PvP battles. Times in ms.</summary>
public sealed class BuffConfig
{
    public int id;
    [RefersTo(typeof(SkillConfig))] public int skillId;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    public string? desc; // language key
    [RequiresField(nameof(isChange)), RequiredValue(WhenField = nameof(isChange))] public int lv; // against the target's spirit, with isChange
    /// <summary>Its chance: 1000 is always, and without it nobody gets the buff.</summary>
    [RequiredValue(AllowsZero = true), Thousandths] public int prob;
    public bool isChange; // the target's spirit lowers the chance
    [RequiresField(nameof(isChangePvp)), RequiredValue(WhenField = nameof(isChangePvp))] public int lvPvp;
    [Thousandths] public int probPvp;
    public bool isChangePvp;
    /// <summary>
    /// Its kind: 51 for one that only changes attributes or carries scripts, 501 for a halo, else a
    /// BUFF_TYPE. The row of that id in BuffStatussConfig tells how others get on with it.
    /// </summary>
    [RefersTo(typeof(BuffStatusConfig))] public int buffType; // BUFF_TYPE
    /// <summary>Parts buffs of one kind: only those that share it are layers of one buff.</summary>
    public int subType;
    /// <summary>The most layers of a kind that has them; 0 is any number.</summary>
    public int overlayLimit;
    public CasterRelation[]? casterRelations;
    public CasterRelation[]? enableRelations;
    /// <summary>Whether it is good or bad for whoever has it. What is bad ends as soon as the battle is won.</summary>
    [RefersTo(typeof(BUFF_CATEGORY))] public int category;
    [RefersTo(typeof(UNIT_ABILITY_TYPE))] public int[]? limitAbilitiys; // switched off meanwhile
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUFF_ICON)] public string? equipIcon; // goes before icon on heroes
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUFF_ICON)] public string? icon;
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE)] public string? shaderEffect;
    /// <summary>How it ends.</summary>
    [RefersTo(typeof(BUFFCYCLE_TYPE))] public int cycleType;
    /// <summary>How long it lasts, with the cycleType 0.</summary>
    [RequiredValue(WhenField = nameof(cycleType), WhenValue = BUFFCYCLE_TYPE.Time, AllowsZero = true), Milliseconds,
        RequiresField(nameof(cycleType), BUFFCYCLE_TYPE.Time)]
    public int duration;
    [Milliseconds, RequiresField(nameof(cycleType), BUFFCYCLE_TYPE.Time)] public int durationPvp;
    public int hurtType;
    public bool isStartHeart; // the first heartbeat comes at once
    [Milliseconds] public int heartInterval; // 0 = no heartbeats
    public int hurt; // damage of a heartbeat
    [Milliseconds] public int heartInterval2; // beat at which a burn spreads
    public int hurt2; // damage of the spread
    [Milliseconds] public int heartIntervalPvp;
    public int hurtPvp;
    [Milliseconds] public int heartInterval2Pvp;
    public int hurt2Pvp;
    public int rate; // damage of a heartbeat in ten-thousandths of max HP
    public int ratePvp;
    public AttrProperty[]? attrPropertys;
    public AttrProperty[]? attrPropertyPvps;
    public PropTrans[]? propTranss;
    public PropTrans[]? propTransPvps;
    [RefersTo(typeof(BUFF_TARGET_TYPE))] public int target;
    public bool isSingle;
    [RefersTo(typeof(BUFF_RANGE))] public int range;
    [RefersTo(typeof(BUFF_SELECTTARGET))] public int selection;
    [TenThousandthMetres] public int radius;
    public Size? size;
    [RefersTo(typeof(BUFF_VISIBLE_TYPE))] public int visibleType;
    [RefersTo(typeof(AttachPoint))] public string? bornEffectBinding;
    public BornEffect? bornEffect;
    [RefersTo(typeof(AttachPoint))] public string? loopEffectBinding;
    public LoopEffect? loopEffect;
    [RefersTo(typeof(AttachPoint))] public string? endEffectBinding;
    public EndEffect? endEffect;
    [RefersTo(typeof(AttachPoint))] public string? heartEffectBinding;
    public HeartEffect? heartEffect;
    [RefersTo(typeof(AttachPoint))] public string? affectEffectBinding;
    /// <summary>Its scripts, open while it works.</summary>
    [RefersTo(typeof(BattlePandoraConfig))] public int[]? pandoraIds;
    public AffectEffect? affectEffect;
    [RefersTo(typeof(BattleEffectConfig))] public int battleEffectId; // hit whose damage joins each heartbeat; 0 = none
    [RefersTo(typeof(HaloTriggerType))] public int haloEnterType;
    public int haloEnterNumChange; // for each ms
    public int haloEnterMaxNum; // from here on the halo counts
    [RefersTo(typeof(BuffConfig))] public int[]? haloAddBuffs;
    [RefersTo(typeof(HaloTriggerType))] public int haloExitType;
    [RequiresField(nameof(haloExitType), HaloTriggerType.FixTime), Milliseconds] public int haloExitFixTime;
    public int haloExitNumChange; // for each ms
    public int intValue; // meaning by buffType
    public string? resId; // picture over the unit
    public bool isIconShowOne; // never two icons of it
    public bool isDeadWithCaster;
    public ViewBuff? viewBuff;
    public string? viewBuffCount; // icon of the stack counter
    [RefersTo(typeof(BUFF_COEXIT_ONE_TYPE))] public int enableValue; // between buffs of the same kind
    public int[]? enableParams;
    public bool isShowViewSysInfo; // shown as a mechanism of the fight
    public string? cBuffDisDes; // tip while it is disabled

    /// <summary>How buffs of two casters relate.</summary>
    public sealed class CasterRelation
    {
        public int mySubType;
        public int otherType;
        public int otherSubType;
        public int casterRelation;
    }

    /// <summary>A change of an attribute.</summary>
    public sealed class AttrProperty
    {
        public int mainType; // BATTLE_ATTR_TYPE
        [RefersTo(typeof(AttributeListingConfig), "{mainType}")] public int subType;
        public float value;
        [RefersTo(typeof(ATTR_OVERLAY_TYPE))] public int numType;
    }

    /// <summary>Turns part of a source attribute into an attribute of the holder.</summary>
    public sealed class PropTrans
    {
        public int cType; // owner of the source: 0 caster, else holder
        public int srcType;
        [RefersTo(typeof(AttributeListingConfig), "{srcType}")] public int srcSubType;
        public int tType;
        [RefersTo(typeof(AttributeListingConfig), "{tType}")] public int tSubType;
        public int srcTransValue; // source points for one target point, in thousandths
    }

    public sealed class Size
    {
        public int x;
        public int y;
    }

    /// <summary>Effect of the first moment.</summary>
    public sealed class BornEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow; // 1 = quality settings cannot hide it
    }

    /// <summary>Effect that stays.</summary>
    public sealed class LoopEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow;
    }

    /// <summary>Effect of the end.</summary>
    public sealed class EndEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow;
    }

    /// <summary>Effect of a heartbeat.</summary>
    public sealed class HeartEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow;
    }

    /// <summary>Effect on units that the buff spreads to.</summary>
    public sealed class AffectEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow;
    }

    /// <summary>Entry in the information panel of a monster.</summary>
    public sealed class ViewBuff
    {
        [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUFF_ICON)] public string? icon;
        public string? desc;
    }

    /// <summary>Shaped like <c>CasterRelation</c>, which enableRelations holds.</summary>
    public sealed class EnableRelation
    {
        public int mySubType;
        public int otherType;
        public int otherSubType;
        public int casterRelation;
    }

    /// <summary>Shaped like <c>AttrProperty</c>, which the PvP changes use too.</summary>
    public sealed class AttrPropertyPvp
    {
        public int mainType;
        public int subType;
        public float value;
        public int numType;
    }

    /// <summary>Shaped like <c>PropTrans</c>, which the PvP transfers use too.</summary>
    public sealed class PropTransPvp
    {
        public int cType;
        public int srcType;
        public int srcSubType;
        public int tType;
        public int tSubType;
        public int srcTransValue;
    }
}

/// <summary>The buffs, and the choice between their values and those for PvP battles.</summary>
public sealed class BuffsConfig : SkillVariantTable<BuffConfig>
{
    protected override int GetSkillId(BuffConfig row) => row.skillId;

    private readonly List<BuffConfig> _visitedBuffs = [];

    public bool IsContainsBuffId(int id) => GetList(id) != null;

    /// <summary>Whether a halo is among the buffs that it gives, or that halos give which it gives, and so on.</summary>
    public bool AppliesItself(BuffConfig halo)
    {
        _visitedBuffs.Clear();
        _visitedBuffs.Add(halo);
        for (int i = 0; i < _visitedBuffs.Count; i++)
        {
            if (!IsHalo(_visitedBuffs[i]))
                continue;
            foreach (int id in _visitedBuffs[i].haloAddBuffs ?? [])
            {
                if (id == halo.id)
                    return true;
                if (GetData(id, _visitedBuffs[i].skillId) is { } addedBuff && !_visitedBuffs.Contains(addedBuff))
                    _visitedBuffs.Add(addedBuff);
            }
        }
        return false;
    }

    public static bool IsHalo(BuffConfig config) => (BUFF_TYPE)config.buffType is >= BUFF_TYPE.HaloStart and <= BUFF_TYPE.HaloEnd;

    internal static bool HasScript(BuffConfig? config) => config?.pandoraIds is { Length: > 0 };

    public static int GetLv(BuffConfig? config) => (IsPvp ? config?.lvPvp : config?.lv) ?? 0;
    public static int GetProb(BuffConfig? config) => (IsPvp ? config?.probPvp : config?.prob) ?? 0;
    public static bool GetIsChange(BuffConfig? config) => (IsPvp ? config?.isChangePvp : config?.isChange) ?? false;
    public static int GetDuration(BuffConfig? config) => (IsPvp ? config?.durationPvp : config?.duration) ?? 0;
    public static int GetHeartInterval(BuffConfig? config) => (IsPvp ? config?.heartIntervalPvp : config?.heartInterval) ?? 0;
    public static int GetHurt(BuffConfig? config) => (IsPvp ? config?.hurtPvp : config?.hurt) ?? 0;
    public static int GetHeartInterval2(BuffConfig? config) => (IsPvp ? config?.heartInterval2Pvp : config?.heartInterval2) ?? 0;
    public static int GetHurt2(BuffConfig? config) => (IsPvp ? config?.hurt2Pvp : config?.hurt2) ?? 0;
    public static int GetRate(BuffConfig? config) => (IsPvp ? config?.ratePvp : config?.rate) ?? 0;
    public static BuffConfig.AttrProperty[]? GetAttrProperty(BuffConfig? config) => IsPvp ? config?.attrPropertyPvps : config?.attrPropertys;
    public static BuffConfig.PropTrans[]? GetPropTrans(BuffConfig? config) => IsPvp ? config?.propTransPvps : config?.propTranss;
}
