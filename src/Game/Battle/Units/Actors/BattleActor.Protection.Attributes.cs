using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units;

// The two protections that work through attributes: against being kept stiff, and by the band that the HP are in.
public partial class BattleActor
{
    private const int NoBand = -1;

    private readonly List<PropertyField> m_HardProtectFixList = [];
    private readonly List<PropertyField> m_HpProtectList = [];

    private HardProtectPhase m_HardProtectPhase;
    private int m_HardProtectEnterTime;
    private int m_HardProtectExitTime;
    private int m_HardProtectTime;

    private int m_HpProtectIndex = NoBand;

    public HardProtectData? HardProtectData { get; set; }

    /// <summary>The bands of HP, highest first.</summary>
    public HpProtectData[]? HpProtectDatas { get; set; }

    /// <summary>A hurt actor can no longer act, or can again.</summary>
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
        Discharge(m_HpProtectList);
        m_HpProtectIndex = NoBand;
    }

    public void ClearHardProtect()
    {
        m_HardProtectPhase = HardProtectPhase.None;
        ClearHardProtectAttr();
        m_HardProtectEnterTime = m_HardProtectExitTime = m_HardProtectTime = -1;
    }

    public void ClearHardProtectAttr() => Discharge(m_HardProtectFixList);

    private void CheckHardProtect(int delta)
    {
        if (HardProtectData is not { } data)
            return;
        switch (m_HardProtectPhase)
        {
            case HardProtectPhase.Enter when (m_HardProtectEnterTime -= delta) <= 0:
                m_HardProtectPhase = HardProtectPhase.Protect;
                m_HardProtectTime = data.changeTime;
                TellAgent(data.aiKey);
                break;
            case HardProtectPhase.Protect when (m_HardProtectTime -= delta) <= 0:
                m_HardProtectTime = data.changeTime;
                Raise(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness);
                Raise(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.DodgeRate);
                break;
            case HardProtectPhase.Exit when (m_HardProtectExitTime -= delta) <= 0:
                m_HardProtectPhase = HardProtectPhase.None;
                ClearHardProtectAttr();
                break;
        }

        void Raise(BATTLE_ATTR_TYPE main, int sub) => Overlay(m_HardProtectFixList, main, sub, Sheet.GetValue(main, sub) * new FFactor(data.hardValue));
    }

    private void UpdateHpBand()
    {
        if (HpProtectDatas is not { } bands)
            return;
        var ratio = HpRatio;
        int band = NoBand;
        for (int i = 0; i < bands.Length && band == NoBand; i++)
            if (new FFactor(bands[i].hpPercent) < ratio)
                band = i;
        if (band == m_HpProtectIndex)
            return;

        ClearHpProtect();
        m_HpProtectIndex = band;
        if (band == NoBand)
            return;
        var reduction = new FFactor(bands[band].damageReduction);
        Overlay(m_HpProtectList, BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhysicalDamageFreeRate, reduction);
        Overlay(m_HpProtectList, BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MagicDamageFreeRate, reduction);
    }

    private void Overlay(List<PropertyField> kept, BATTLE_ATTR_TYPE main, int sub, FFactor value)
    {
        var field = ObjectPool<PropertyField>.Alloc();
        field.Set(main, sub, value);
        kept.Add(field);
        Sheet.OverlayFix(field);
    }

    private void Discharge(List<PropertyField> kept)
    {
        foreach (var field in kept)
            Sheet.DischargeFix(field);
        BattleHelper.FreeObjectPool(kept);
        kept.Clear();
    }
}
