namespace Frameward.Game.Battle.Attributes;

public partial class BattleAttribute
{
    public int HP;
    public bool IsAngrying;
    public bool IsPrepareMaxHpChange;

    public BattleAttribute(BattleUnit owner, UnitAttrConfig? config, int lv)
    {
    }

    public void ResetAttr(UnitAttrConfig config, int lv)
    {
    }

    public void ResetLevel(int lv)
    {
    }

    public void ResetHpAndMp()
    {
    }

    public void ChangeHp(long value, int triggerEntityId, HPChangeInfo info, bool isForce, bool showBloodHud, bool ignoreDeadAni)
    {
    }

    public int GetMaxHp() => 0;
    public int GetHpRateInt() => 1;
    public FFactor GetMoveSpeed() => FFactor.zero;
    public FFactor GetValue(BATTLE_ATTR_TYPE main, int sub) => FFactor.zero;
    public BattleAttrSyncData GetSyncData() => new();

    public void Dispose()
    {
    }
}

/// <summary>Why HP changes.</summary>
public readonly record struct HPChangeInfo(HP_CHANGE_TYPE ChangeType, int SkillId, DAMAGE_TYPE ValueType);
