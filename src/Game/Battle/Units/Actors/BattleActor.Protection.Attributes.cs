using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units;

// Protection effects that increase the actor's defence. Some apply during long hit stun, and others depend on the actor's remaining HP.
public partial class BattleActor
{
    private const int NoActiveHpRange = -1;

    private readonly List<PropertyField> m_HardProtectFixList = [];
    private readonly List<PropertyField> m_HpProtectList = [];

    private HardProtectPhase m_HardProtectPhase;
    private int m_HardProtectEnterTime;
    private int m_HardProtectExitTime;
    private int m_HardProtectTime;

    private int m_HpProtectIndex = NoActiveHpRange;

    public HardProtectData? HardProtectData { get; set; }

    /// <summary>The damage reductions for different HP ranges, ordered from the highest range to the lowest.</summary>
    public HpProtectData[]? HpProtectDatas { get; set; }

    /// <summary>Called when the hit stun of the actor starts or ends.</summary>
    public virtual void SetHurtHard(bool isHard)
    {
        if (HardProtectData is not { } data)
            return;
        switch (m_HardProtectPhase, isHard)
        {
            case (HardProtectPhase.None, true):
                m_HardProtectPhase = HardProtectPhase.Enter;
                m_HardProtectEnterTime = data.enterTime;
                break;
            case (HardProtectPhase.Enter, false):
                m_HardProtectPhase = HardProtectPhase.None;
                break;
            case (HardProtectPhase.Protect, false):
                m_HardProtectPhase = HardProtectPhase.Exit;
                m_HardProtectExitTime = data.exitTime;
                break;
            case (HardProtectPhase.Exit, true):
                m_HardProtectPhase = HardProtectPhase.Protect;
                break;
        }
    }

    public void ClearHpProtect()
    {
        RemoveProtectionAttributes(m_HpProtectList);
        m_HpProtectIndex = NoActiveHpRange;
    }

    public void ClearHardProtect()
    {
        m_HardProtectPhase = HardProtectPhase.None;
        ClearHardProtectAttr();
        m_HardProtectEnterTime = m_HardProtectExitTime = m_HardProtectTime = -1;
    }

    public void ClearHardProtectAttr() => RemoveProtectionAttributes(m_HardProtectFixList);

    private void UpdateHitStunProtection(int delta)
    {
        if (HardProtectData is not { } data)
            return;
        switch (m_HardProtectPhase)
        {
            case HardProtectPhase.Enter when (m_HardProtectEnterTime -= delta) <= 0:
                m_HardProtectPhase = HardProtectPhase.Protect;
                m_HardProtectTime = data.changeTime;
                SetAgentFlag(data.aiKey);
                break;
            case HardProtectPhase.Protect when (m_HardProtectTime -= delta) <= 0:
                m_HardProtectTime = data.changeTime;
                IncreaseAttribute(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness);
                IncreaseAttribute(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.DodgeRate);
                break;
            case HardProtectPhase.Exit when (m_HardProtectExitTime -= delta) <= 0:
                m_HardProtectPhase = HardProtectPhase.None;
                ClearHardProtectAttr();
                break;
        }

        void IncreaseAttribute(BATTLE_ATTR_TYPE main, int sub) =>
            AddProtectionAttribute(m_HardProtectFixList, main, sub, Attributes.GetValue(main, sub) * new FFactor(data.hardValue));
    }

    /// <summary>Updates the damage reduction to match the current HP range. Only called when a hero loses HP in a PvP battle.</summary>
    private void UpdateHpBasedDamageReduction()
    {
        if (HpProtectDatas is not { } bands)
            return;
        var ratio = HpRatio;
        int band = NoActiveHpRange;
        for (int i = 0; i < bands.Length && band == NoActiveHpRange; i++)
            if (new FFactor(bands[i].hpPercent) < ratio)
                band = i;
        if (band == m_HpProtectIndex)
            return;

        ClearHpProtect();
        m_HpProtectIndex = band;
        if (band == NoActiveHpRange)
            return;
        var reduction = new FFactor(bands[band].damageReduction);
        AddProtectionAttribute(m_HpProtectList, BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhysicalDamageFreeRate, reduction);
        AddProtectionAttribute(m_HpProtectList, BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MagicDamageFreeRate, reduction);
    }

    private void AddProtectionAttribute(List<PropertyField> fields, BATTLE_ATTR_TYPE main, int sub, FFactor value)
    {
        var field = ObjectPool<PropertyField>.Alloc();
        field.Set(main, sub, value);
        fields.Add(field);
        Attributes.OverlayFix(field);
    }

    private void RemoveProtectionAttributes(List<PropertyField> fields)
    {
        foreach (var field in fields)
            Attributes.DischargeFix(field);
        BattleHelper.FreeObjectPool(fields);
        fields.Clear();
    }
}
