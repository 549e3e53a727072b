/*
 * Builds the view objects that stand for a unit: its model, its HUD widgets and the label of a
 * dropped item. HUD widgets share one path: the owner is checked, a node is added to the
 * ornament's nameplates, and the type picks the class that wraps this node. The debug calls go to
 * an optional helper and do nothing when none was passed in.
 */
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Presentation;

/// <summary>Creates the models and HUD elements of units on behalf of the simulation.</summary>
public sealed class UnitViewFactory(BattleUIOrnament ornament, IBattleDebugViews? debugViews = null) : IUnitViews
{
    public void ShowDebugAttributes(BattleHero hero) => debugViews?.ShowDebugAttributes(hero);

    public void ShowAttackBox(in FBox3 box, bool isProjectile) => debugViews?.ShowAttackBox(box, isProjectile);

    public IUnitModel CreateModel(UnitAvatar avatar) => new UnitModel(avatar);

    public DropHud CreateDropHud() => new DroppedItemLabel(ornament.Nameplates);

    public UnitHud? CreateHud(UnitHudManager manager, HUD_TYPE type)
    {
        // Because "not" binds tighter than "or", this rejects destructibles, and also a null
        // owner, a null avatar or a missing root transform. It must come before AddHudElement, or
        // a rejected request would still leave a node behind.
        if (manager.m_Owner is BattleDestructible or not { Avatar.m_RootTransform: not null })
            return null;
        // The enum member's name is the key, so HUD_TYPE.HP passes "HP"; renaming a member changes
        // that string.
        var node = ornament.Nameplates.AddHudElement(manager, type.ToString());
        var unit = manager.m_Owner;
        return type switch
        {
            HUD_TYPE.HP => new HpBar(node, unit),
            HUD_TYPE.SkillSing => new CastBar(node, unit),
            HUD_TYPE.SkillCharge => new ChargeBar(node, unit),
            HUD_TYPE.SkillSpell => new ChannelBar(node),
            HUD_TYPE.WarnCharge => new AttackWarningBar(node),
            HUD_TYPE.WarnExMark => new AttackWarningMark(node),
            HUD_TYPE.Word => new AffixLabel(node),
            HUD_TYPE.Name => new NameLabel(node),
            HUD_TYPE.Reconnect => new ReconnectSpinner(node),
            HUD_TYPE.Buff => new BuffProgressBar(node),
            HUD_TYPE.Bubblet => new SpeechBubble(node, unit),
            HUD_TYPE.BuffIcon => new RecentBuffIcons(node),
            HUD_TYPE.Countdown => new Countdown(node),
            HUD_TYPE.Tip => new Tip(node),
            HUD_TYPE.CircleCountdown => new CircleCountdown(node),
            HUD_TYPE.StatusWarn => new StatusWarning(node, unit),
            HUD_TYPE.BuffCount => new BuffCount(node),
            HUD_TYPE.TextCountdown => new TextCountdown(node),
            HUD_TYPE.Energy => new EnergyBar(node),
            _ => new StaticHudElement(node),
        };
    }
}
