using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>
/// A buff. A row with a <c>skillId</c> applies only to that skill and overrides the general row with the same id. In PvP battles, the <c>Pvp</c> fields replace
/// the normal ones.
/// </summary>
public sealed class BuffConfig
{
    public int id;
    [RefersTo(typeof(SkillConfig))] public int skillId;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    public string? desc; // language key
    // The buff level. The higher the level, the less the spirit attribute helps a unit to resist the buff.
    [RequiresField(nameof(isChange)), RequiredValue(WhenField = nameof(isChange))]
    public int lv;
    /// <summary>The chance that the buff is added. 1000 = always, 0 = never.</summary>
    [RequiredValue(AllowZero = true), Thousandths]
    public int prob;
    public bool isChange; // the target's spirit reduces the chance
    [RequiresField(nameof(isChangePvp)), RequiredValue(WhenField = nameof(isChangePvp))] public int lvPvp;
    [Thousandths] public int probPvp;
    public bool isChangePvp;
    /// <summary>
    /// The buff type. For example, type 51 is for buffs that change attributes or run scripts. BuffStatussConfig defines how the types interact.
    /// </summary>
    [RefersTo(typeof(BuffStatusConfig))]
    public int buffType; // BUFF_TYPE
    /// <summary>Distinguishes buffs of the same type. Most buffs only stack if they have the same subType.</summary>
    public int subType;
    /// <summary>The maximum number of stacks, for types that can stack. 0 = no limit.</summary>
    public int overlayLimit;
    public CasterRelation[]? casterRelations;
    public CasterRelation[]? enableRelations;
    /// <summary>Whether the buff is beneficial (0) or harmful (1).</summary>
    [RefersTo(typeof(BUFF_CATEGORY))]
    public int category;
    [RefersTo(typeof(UNIT_ABILITY_TYPE))] public int[]? limitAbilitiys; // abilities that are disabled while the buff is active
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUFF_ICON)] public string? equipIcon; // replaces the icon for heroes
    /// <summary>The name of the icon sprite in UI/Atlas/Atlas_BuffIcon.</summary>
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUFF_ICON)]
    public string? icon;
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE)] public string? shaderEffect;
    /// <summary>How the buff ends.</summary>
    [RefersTo(typeof(BUFFCYCLE_TYPE))]
    public int cycleType;
    /// <summary>The duration of the buff if cycleType is 0 (Time).</summary>
    [RequiredValue(WhenField = nameof(cycleType), WhenValue = BUFFCYCLE_TYPE.Time, AllowZero = true), Milliseconds,
        RequiresField(nameof(cycleType), BUFFCYCLE_TYPE.Time)]
    public int duration;
    [Milliseconds, RequiresField(nameof(cycleType), BUFFCYCLE_TYPE.Time)] public int durationPvp;
    public int hurtType;
    public bool isStartHeart; // the first tick happens immediately
    /// <summary>The interval between the ticks of a periodic buff, such as poison. 0 = no ticks.</summary>
    [Milliseconds]
    public int heartInterval;
    /// <summary>The damage of each tick.</summary>
    public int hurt;
    [Milliseconds] public int heartInterval2; // interval at which a burn spreads to other units
    public int hurt2; // damage of the spread
    [Milliseconds] public int heartIntervalPvp;
    public int hurtPvp;
    [Milliseconds] public int heartInterval2Pvp;
    public int hurt2Pvp;
    public int rate; // additional damage per tick, in ten-thousandths of the maximum HP
    public int ratePvp;
    /// <summary>
    /// The attributes that the buff changes. For example, <c>[{ "mainType": 2, "subType": 2, "value": 0.6, "numType": 1 }]</c> increases physical attack by
    /// 60%.
    /// </summary>
    public AttrProperty[]? attrPropertys;
    public AttrProperty[]? attrPropertyPvps;
    public PropTrans[]? propTranss;
    public PropTrans[]? propTransPvps;
    [RefersTo(typeof(BUFF_TARGET_TYPE))] public int target;
    public bool isSingle;
    [RefersTo(typeof(BUFF_RANGE))] public int range;
    [RefersTo(typeof(BUFF_SELECTTARGET))] public int selection;
    [TenThousandthsOfAMetre] public int radius;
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
    /// <summary>The battle scripts that run while the buff is active.</summary>
    [RefersTo(typeof(BattlePandoraConfig))]
    public int[]? pandoraIds;
    public AffectEffect? affectEffect;
    [RefersTo(typeof(BattleEffectConfig))] public int battleEffectId; // hit whose damage is added to each tick; 0 = none
    [RefersTo(typeof(HaloTriggerType))] public int haloEnterType;
    public int haloEnterNumChange; // progress per ms
    public int haloEnterMaxNum; // progress at which the aura takes effect
    [RefersTo(typeof(BuffConfig))] public int[]? haloAddBuffs;
    [RefersTo(typeof(HaloTriggerType))] public int haloExitType;
    [RequiresField(nameof(haloExitType)), Milliseconds] public int haloExitFixTime;
    public int haloExitNumChange; // progress per ms
    public int intValue; // meaning depends on buffType
    public string? resId; // image above the unit
    public bool isIconShowOne; // show only one icon for several buffs with the same icon
    public bool isDeadWithCaster;
    public ViewBuff? viewBuff;
    public string? viewBuffCount; // icon of the stack counter
    [RefersTo(typeof(BUFF_COEXIT_ONE_TYPE))] public int enableValue; // rule for buffs of the same type
    public int[]? enableParams;
    public bool isShowViewSysInfo; // shown in the battle mechanics display
    public string? cBuffDisDes; // tip that is shown while the buff is disabled

    /// <summary>Unused. The casterRelations and enableRelations fields of a buff have no effect.</summary>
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

    /// <summary>Increases one of the owner's attributes by a percentage of another attribute, which is read from either the caster or the owner.</summary>
    public sealed class PropTrans
    {
        public int cType; // unit with the source attribute: 0 = caster, otherwise the buff's owner
        public int srcType;
        [RefersTo(typeof(AttributeListingConfig), "{srcType}")] public int srcSubType;
        public int tType;
        [RefersTo(typeof(AttributeListingConfig), "{tType}")] public int tSubType;
        public int srcTransValue; // source points per target point, in thousandths
    }

    public sealed class Size
    {
        public int x;
        public int y;
    }

    /// <summary>An effect that is played when the buff starts.</summary>
    public sealed class BornEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow; // 1 = shown even with low quality settings
    }

    /// <summary>An effect that is shown while the buff is active.</summary>
    public sealed class LoopEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow;
    }

    /// <summary>An effect that is played when the buff expires.</summary>
    public sealed class EndEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow;
    }

    /// <summary>An effect that is played on each tick of the buff.</summary>
    public sealed class HeartEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow;
    }

    /// <summary>The visual effect played on a burning unit's nearby allies when the burn damages them too.</summary>
    public sealed class AffectEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
        public int isForceShow;
    }

    /// <summary>The buff's icon and description in the panel that lists active buffs.</summary>
    public sealed class ViewBuff
    {
        [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUFF_ICON)] public string? icon;
        public string? desc;
    }

    /// <summary>Unused. The enableRelations field uses <c>CasterRelation</c> instead.</summary>
    public sealed class EnableRelation
    {
        public int mySubType;
        public int otherType;
        public int otherSubType;
        public int casterRelation;
    }

    /// <summary>Unused. The attrPropertyPvps field uses <c>AttrProperty</c> instead.</summary>
    public sealed class AttrPropertyPvp
    {
        public int mainType;
        public int subType;
        public float value;
        public int numType;
    }

    /// <summary>Unused. The propTransPvps field uses <c>PropTrans</c> instead.</summary>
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

/// <summary>The table of buffs. Its getters return the PvP values in PvP battles.</summary>
public sealed class BuffsConfig : PerSkillOverrideTable<BuffConfig>
{
    protected override int GetSkillId(BuffConfig row) => row.skillId;

    private readonly List<BuffConfig> _visitedBuffs = [];

    public bool IsContainsBuffId(int id) => GetList(id) != null;

    /// <summary>Returns whether an aura can add a copy of itself, either directly or through other auras.</summary>
    public bool IsRecursiveAura(BuffConfig halo)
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
