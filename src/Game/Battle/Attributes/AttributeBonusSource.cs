using Frameward.Game.Battle.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Attributes;

/// <summary>
/// Base class for equipment, titles and talents, which grant attribute bonuses to an actor. The bonuses have no effect until <see cref="ApplyBonuses"/> is
/// called.
/// </summary>
public abstract class AttributeBonusSource(BattleActor actor) : IDispose
{
    private static readonly ATTR_OVERLAY_TYPE[] BonusTypeOrder =
    [
        ATTR_OVERLAY_TYPE.FixNumAdd, ATTR_OVERLAY_TYPE.RateAdd, ATTR_OVERLAY_TYPE.ExtraFixNumAdd,
        ATTR_OVERLAY_TYPE.AngryFixNumAdd, ATTR_OVERLAY_TYPE.AngryRateAdd, ATTR_OVERLAY_TYPE.AngryExtraFixNumAdd,
    ];

    private readonly List<(ATTR_OVERLAY_TYPE Kind, PropertyField Field)> _bonuses = [];

    public BattleActor Actor { get; } = actor;

    /// <summary>Adds an attribute bonus. <see cref="Dispose"/> returns the bonus to its object pool.</summary>
    public void AddPf(int numType, PropertyField? pf)
    {
        if (pf != null)
            _bonuses.Add(((ATTR_OVERLAY_TYPE)numType, pf));
    }

    /// <summary>Returns only the first flat bonus for an attribute, or 0 if there is none.</summary>
    public int GetFixPropertyValue(int mainType, int subType)
    {
        foreach (var (kind, field) in _bonuses)
            if (kind == ATTR_OVERLAY_TYPE.FixNumAdd && field.key.mainType == mainType && field.key.subType == subType)
                return field.value.integer;
        return 0;
    }

    public virtual void Dispose()
    {
        foreach (var (_, field) in _bonuses)
            ObjectPool<PropertyField>.Free(field);
        _bonuses.Clear();
    }

    protected void ApplyBonuses()
    {
        foreach (var orderedKind in BonusTypeOrder)
            foreach (var (kind, field) in _bonuses)
                if (kind == orderedKind)
                    Actor.UnitData.Attr?.Overlay(kind, field);
    }

    protected void RemoveBonuses()
    {
        foreach (var orderedKind in BonusTypeOrder)
            foreach (var (kind, field) in _bonuses)
                if (kind == orderedKind)
                    Actor.UnitData.Attr?.Discharge(kind, field);
    }
}
