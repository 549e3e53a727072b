using Frameward.Game.Battle.Flow;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>
/// Makes the owner invisible until it takes damage from a hit. Enemies can still target the owner, unless the buff's config disables the BeTargeted ability.
/// </summary>
public sealed partial class InvisibilityBuff : BaseBuff
{
    private readonly LogicEventHandler _onHurt;

    public InvisibilityBuff() => _onHurt = OnActorEvent;

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!IsEnable)
            return;
        victim.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, _onHurt);
        HideOwner();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        victim.EventDispatcher.RemoveListener(BATTLE_UNIT_EVENT.OnHurted, _onHurt);
        ShowOwner();
    }

    /// <summary>Ends the buff when a hit damages the owner. The buff is removed in the owner's next logic step.</summary>
    private void OnActorEvent(int eventType, ReadOnlySpan<EventArg> args) => SetDead(false);
}
