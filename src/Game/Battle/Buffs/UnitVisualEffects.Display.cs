using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Attaches the effects of buffs, marks and rage to a unit's model.</summary>
internal static class UnitVisualEffects
{
    /// <summary>Spawns an effect for a unit. If controlLife is true, the effect stays until the caller releases it.</summary>
    public static SceneObject? Spawn(BattleUnit unit, string? name, bool controlLife, bool isForceShow)
    {
        if (!BattleView.IsShown || string.IsNullOrEmpty(name))
            return null;
        if (!controlLife)
            return BattleView.Effects.SpawnEffect(unit.EntityIndex, name, controlLife, isForceShow);
        // Spawn a lasting effect even if the unit is in a hidden scene layer, because the unit may become visible later. Until then, the effect is hidden
        // together with the unit's model.
        return isForceShow || BattleQualitySetting.EffQualityEnable(unit.EntityIndex)
            ? BattleView.Effects.SpawnEffect(name, controlLife, BattleQualitySetting.EffQualityLevel(unit.EntityIndex))
            : null;
    }

    /// <summary>
    /// Attaches an effect to a unit's model. If the model does not have the given attachment point, attaches the effect to the model itself. Returns false if the
    /// unit has no model.
    /// </summary>
    public static bool Attach(SceneObject effect, BattleUnit unit, string? binding)
    {
        var model = unit.Avatar.m_ModelObj;
        if (!model.Exists())
            return false;
        var point = EffectDot.GetDotTrans(model, binding);
        if (point == null)
            GameLog.LogWarning($"The model {model.Name} has no attachment point {binding}");
        effect.SetParent(point ?? model);
        effect.ResetTransform();
        return true;
    }

    /// <summary>Attaches an effect and scales it to the size of the unit.</summary>
    public static void AttachAndScale(SceneObject? effect, BattleUnit unit, string? binding)
    {
        if (!effect.Exists())
            return;
        Attach(effect, unit, binding);
        if (unit is BattleMonster monster)
            effect.Scale = Vec3.One * monster.monsterData.config.effectScale;
    }

    /// <summary>
    /// Returns whether the effect is still attached to the unit. Effects are pooled, so a finished effect may already belong to another unit.
    /// </summary>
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
