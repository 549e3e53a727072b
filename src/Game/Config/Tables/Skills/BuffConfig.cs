namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A buff, as one skill or (skill 0) any other gives it. Fields ending in <c>Pvp</c> take their twin's place in PvP battles. Times in ms.</summary>
public sealed class BuffConfig
{
    public int id;
    public int skillId;
    public string? name; // language key
    public string? desc; // language key
    public int lv; // against the target's spirit, with isChange
    public int prob; // thousandths
    public bool isChange; // the target's spirit lowers the chance
    public int lvPvp;
    public int probPvp;
    public bool isChangePvp;
    public int buffType; // BUFF_TYPE
    public int subType;
    public int overlayLimit; // most applications on top of each other; 0 = no limit
    public CasterRelation[]? casterRelations;
    public CasterRelation[]? enableRelations;
    public int category; // BUFF_CATEGORY
    public int[]? limitAbilitiys; // UNIT_ABILITY_TYPE switched off meanwhile
    public string? equipIcon; // goes before icon on heroes
    public string? icon;
    public string? shaderEffect;
    public int cycleType; // BUFFCYCLE_TYPE
    public int duration;
    public int durationPvp;
    public int hurtType;
    public bool isStartHeart; // the first heartbeat comes at once
    public int heartInterval; // 0 = no heartbeats
    public int hurt; // damage of a heartbeat
    public int heartInterval2; // beat at which a burn spreads
    public int hurt2; // damage of the spread
    public int heartIntervalPvp;
    public int hurtPvp;
    public int heartInterval2Pvp;
    public int hurt2Pvp;
    public int rate; // damage of a heartbeat in ten-thousandths of max HP
    public int ratePvp;
    public AttrProperty[]? attrPropertys;
    public AttrProperty[]? attrPropertyPvps;
    public PropTrans[]? propTranss;
    public PropTrans[]? propTransPvps;
    public int target; // BUFF_TARGET_TYPE
    public bool isSingle;
    public int range; // BUFF_RANGE
    public int selection; // BUFF_SELECTTARGET
    public int radius; // raw fixed point
    public Size? size;
    public int visibleType; // BUFF_VISIBLE_TYPE
    public string? bornEffectBinding;
    public BornEffect? bornEffect;
    public string? loopEffectBinding;
    public LoopEffect? loopEffect;
    public string? endEffectBinding;
    public EndEffect? endEffect;
    public string? heartEffectBinding;
    public HeartEffect? heartEffect;
    public string? affectEffectBinding;
    public int[]? pandoraIds; // battle scripts open while the buff is enabled
    public AffectEffect? affectEffect;
    public int battleEffectId; // hit whose damage joins each heartbeat; 0 = none
    public int haloEnterType; // HaloTriggerType, as haloExitType
    public int haloEnterNumChange; // for each ms
    public int haloEnterMaxNum; // from here on the halo counts
    public int[]? haloAddBuffs;
    public int haloExitType;
    public int haloExitFixTime;
    public int haloExitNumChange; // for each ms
    public int intValue; // meaning by buffType
    public string? resId; // picture over the unit
    public bool isIconShowOne; // never two icons of it
    public bool isDeadWithCaster;
    public ViewBuff? viewBuff;
    public string? viewBuffCount; // icon of the stack counter
    public int enableValue; // BUFF_COEXIT_ONE_TYPE between buffs of the same kind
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
        public int subType;
        public float value;
        public int numType; // ATTR_OVERLAY_TYPE
    }

    /// <summary>Turns part of a source attribute into an attribute of the holder.</summary>
    public sealed class PropTrans
    {
        public int cType; // owner of the source: 0 caster, else holder
        public int srcType;
        public int srcSubType;
        public int tType;
        public int tSubType;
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
        public string? resId;
        public int isForceShow; // 1 = quality settings cannot hide it
    }

    /// <summary>Effect that stays.</summary>
    public sealed class LoopEffect
    {
        public string? resId;
        public int isForceShow;
    }

    /// <summary>Effect of the end.</summary>
    public sealed class EndEffect
    {
        public string? resId;
        public int isForceShow;
    }

    /// <summary>Effect of a heartbeat.</summary>
    public sealed class HeartEffect
    {
        public string? resId;
        public int isForceShow;
    }

    /// <summary>Effect on units that the buff spreads to.</summary>
    public sealed class AffectEffect
    {
        public string? resId;
        public int isForceShow;
    }

    /// <summary>Entry in the information panel of a monster.</summary>
    public sealed class ViewBuff
    {
        public string? icon;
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
    public bool IsContainsBuffId(int id) => GetList(id) != null;

    public static int GetLv(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.lvPvp : config?.lv) ?? 0;
    public static int GetProb(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.probPvp : config?.prob) ?? 0;
    public static bool GetIsChange(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.isChangePvp : config?.isChange) ?? false;
    public static int GetDuration(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.durationPvp : config?.duration) ?? 0;
    public static int GetHeartInterval(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.heartIntervalPvp : config?.heartInterval) ?? 0;
    public static int GetHurt(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.hurtPvp : config?.hurt) ?? 0;
    public static int GetHeartInterval2(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.heartInterval2Pvp : config?.heartInterval2) ?? 0;
    public static int GetHurt2(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.hurt2Pvp : config?.hurt2) ?? 0;
    public static int GetRate(BuffConfig? config) => (ClientPlayer.IsPvp ? config?.ratePvp : config?.rate) ?? 0;
    public static BuffConfig.AttrProperty[]? GetAttrProperty(BuffConfig? config) => ClientPlayer.IsPvp ? config?.attrPropertyPvps : config?.attrPropertys;
    public static BuffConfig.PropTrans[]? GetPropTrans(BuffConfig? config) => ClientPlayer.IsPvp ? config?.propTransPvps : config?.propTranss;
}
