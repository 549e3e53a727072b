using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Heals the owner at regular intervals.</summary>
public sealed class RecoverBuff : BaseBuff
{
    protected override bool ShouldApplyConfiguredAttributes => false;

    protected override void HeartbeatLogic(int delta)
    {
        if (!IsEnable)
            return;
        base.HeartbeatLogic(delta);
        DoRecover();
    }

    private void DoRecover()
    {
        foreach (var property in BuffsConfig.GetAttrProperty(config) ?? [])
        {
            // The config stores the healing amount in the entry for the MaxHp attribute. Skip all other attributes.
            if (property is not { mainType: (int)BATTLE_ATTR_TYPE.HighAttr, subType: (int)BATTLE_HIGH_ATTR.MaxHp })
                continue;
            bool isFix = property.numType == (int)ATTR_OVERLAY_TYPE.FixNumAdd;
            var source = FFactor.NewVFactorF1000(property.value);
            var total = (source + ExtraArgs.GetAttributeBonus(source, property.mainType, property.subType)) * (isFix ? 1 : 1000);
            var treatment = victim.UnitData.Attr!.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.BeGlobalTreatEffRate);
            ChangeHp(total.integer * (FFactor.one + treatment), isFix);
        }
    }

    /// <summary>Heals the owner. The value is in HP as shown in the UI if isFix is true, otherwise in thousandths of max HP.</summary>
    private void ChangeHp(int value, bool isFix)
    {
        if (isFix)
            victim.RecoverHp(value, SourceEntityId);
        else
            victim.RecoverRateHp(value, SourceEntityId);
    }
}
