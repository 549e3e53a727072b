using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Hangs the effects of buffs, marks and rage on a unit's model.</summary>
internal static class UnitEffects
{
    /// <summary>An effect for a unit; null without a name or when nobody looks.</summary>
    public static SceneObject? Spawn(BattleUnit unit, string? name, bool controlLife, bool isForceShow) =>
        BattleView.IsShown && !string.IsNullOrEmpty(name) ? BattleView.Effects.SpawnEffect(unit.EntityIndex, name, controlLife, isForceShow) : null;

    /// <summary>False when the model has no such point.</summary>
    public static bool Attach(SceneObject effect, BattleUnit unit, string? binding)
    {
        if (EffectDot.GetDotTrans(unit.Avatar.m_ModelObj, binding) is not { } point)
            return false;
        effect.SetParent(point);
        effect.ResetTransform();
        return true;
    }

    /// <summary>Attaches an effect in the size that suits the unit.</summary>
    public static void AttachScaled(SceneObject? effect, BattleUnit unit, string? binding)
    {
        if (!effect.Exists())
            return;
        Attach(effect, unit, binding);
        if (unit is BattleMonster monster)
            effect.Scale = Vec3.One * monster.monsterData.config.effectScale;
    }

    /// <summary>An effect that ends by itself may since have gone back to its pool, or on to somebody else.</summary>
    public static bool IsAttachedTo(SceneObject? effect, BattleUnit unit)
    {
        for (var ancestor = effect.Exists() ? effect.Parent : null; ancestor != null; ancestor = ancestor.Parent)
        {
            if (ancestor == unit.Avatar.m_RootTransform)
                return true;
        }
        return false;
    }

    public static void Release(ref SceneObject? effect)
    {
        if (effect.Exists())
            BattleView.Effects.Release(effect);
        effect = null;
    }
}
