using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Scripts;

// Functions for effects and models. If controlLife is true, an effect is shown until ReleaseEffect is called. If isForceShow is true, the effect is shown
// regardless of the player's settings. In headless mode, effect ids are always 0.
public static partial class PandoraSystem
{
    /// <summary>Plays an effect at an attachment point of the unit's model. Returns the effect's id, or 0 if the actor is invisible.</summary>
    /// <param name="effectPath">A file name in the Effect folder.</param>
    /// <param name="binding">The name of the attachment point. Empty = the root of the model.</param>
    public static int PlayBindEffect(int actorId,
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effectPath, string? binding, bool controlLife = false, bool isForceShow = false) =>
        HasBuffStatus(actorId, BUFF_TYPE.Invisibility) ? 0 : GetEffectId(SpawnAttachedEffect(actorId, effectPath, binding, controlLife, isForceShow, out _));

    /// <summary>Plays an effect at an attachment point, even if the actor is invisible. Returns the effect's id.</summary>
    /// <param name="pos">The offset from the attachment point in world units.</param>
    /// <param name="angle">The rotation in degrees.</param>
    public static int PlayEffectToUnitBinding(
        int actorId, string? effectPath, string? binding, Vec3 pos, Vec3 angle, bool controlLife = false, bool isForceShow = false)
    {
        if (SpawnAttachedEffect(actorId, effectPath, binding, controlLife, isForceShow, out bool isBound) is not { } effect)
            return 0;
        if (isBound)
            (effect.Position, effect.EulerAngles) = (pos, angle);
        return GetEffectId(effect);
    }

    /// <summary>Plays an effect at a position in world units, and returns the effect's id.</summary>
    /// <param name="actorId">The unit that the effect belongs to, or 0 for none. Players can hide the effects of their own hero and allies.</param>
    public static int PlayEffectToPosition(int actorId, Vec3 pos, [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effectPath,
        bool controlLife = false, bool isForceShow = false) =>
        SpawnEffectAt(actorId, new FVector3(pos).vector3, effectPath, controlLife, isForceShow);

    /// <summary>Plays an effect at the unit's current position. The effect does not follow the unit. Returns the effect's id.</summary>
    public static int PlayNonBindEffectInTarget(int actorId, [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effectPath, bool controlLife = false,
        bool isForceShow = false) =>
        GetModel(actorId) is { } model ? SpawnEffectAt(actorId, model.WorldPosition, effectPath, controlLife, isForceShow) : 0;

    /// <summary>
    /// Plays an effect on the unit's model. To end the effect, pass the returned id to <see cref="ReleaseEffect"/>.
    /// </summary>
    /// <param name="duration">
    /// The duration of the effect in ms. Only applies to effects that are scene files with an EffectProgressPlayCtrl component. Other effects play at their normal
    /// speed.
    /// </param>
    public static int PlayProgressEffect(int actorId, [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effectPath, int duration)
    {
        if (HasBuffStatus(actorId, BUFF_TYPE.Invisibility)
            || SpawnAttachedEffect(actorId, effectPath, "", controlLife: true, isForceShow: true, out _) is not { } effect)
        {
            return 0;
        }
        var controls = new List<EffectProgressPlayCtrl>();
        effect.GetAll(controls, includeChildren: true);
        foreach (var control in controls)
        {
            control.SetPlayDuration(duration);
            control.Play();
        }
        return GetEffectId(effect);
    }

    /// <summary>Ends the effect with the given id. Does nothing if the effect has already ended.</summary>
    public static void ReleaseEffect(int instanceId) => BattleView.Effects.Release(instanceId);

    /// <summary>Plays an effect in front of the UI camera. Returns the effect's id.</summary>
    public static int CreateUICameraEff([RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effName, bool controlLife)
    {
        if (string.IsNullOrEmpty(effName) || UIRoot.Instance?.m_UICamera is not { } camera
            || BattleView.Effects.SpawnEffect(effName, camera.SceneObject, controlLife, 0) is not { } effect)
        {
            return 0;
        }
        effect.ResetTransform();
        effect.SetLayer(Layers.GetOrAddIndex("UI"), includeChildren: true);
        return GetEffectId(effect);
    }

    /// <summary>Plays a shader effect on the unit's model.</summary>
    /// <param name="duration">The duration in seconds. 0 = unlimited.</param>
    /// <param name="speed">The speed of the effect. 1 = normal speed.</param>
    public static void UnitPlayShaderEffect(int unitId, string? name, float duration = 0, float speed = 1) =>
        GetUnit(unitId)?.Avatar.PlayShaderEffect(name, duration, speed);

    /// <summary>Plays a visual effect in which HP flows from the source to the unit.</summary>
    public static void UnitPlaySpecialRecoverHpEffect(int unitId, int srcUnitId)
    {
        if (GetUnit(unitId) is not { } unit || GetUnit(srcUnitId) is not { } source)
            return;
        if (unit is not BattleHero || (unit.IsMainActor() ? BattleQualitySetting.IsShowSelfBattleEff : BattleQualitySetting.IsShowFriendBattleEff))
            BattleHelper.PlayRecoverBloodEff(source.GetPosition().vector3, unit);
    }

    /// <summary>Has no effect. The value is stored but never read.</summary>
    public static void SetSelfInvisibleMonsterEffEnable(int entityId, bool isEnable)
    {
        if (GetMonster(entityId) is { monsterType: MONSTER_TYPE.Invisible } monster && GetMainActor() is { } own && monster.MasterId != own.EntityIndex)
            monster.IsInvMonsterEffEnable = isEnable;
    }

    /// <summary>Offsets the model from the position of its unit.</summary>
    /// <param name="x">The offset in millimetres. Positive values point away from the attacker.</param>
    /// <param name="y">The offset in millimetres. Positive values point up.</param>
    /// <param name="duration">The duration of the movement in ms.</param>
    public static void SetAvatarTransformShake(int unitId, int attackerId, int x, int y, int duration)
    {
        if (GetUnit(unitId) is not { Avatar.m_ModelObj: { } model } unit || GetUnit(attackerId) is not { } attacker)
            return;
        int away = unit.GetPosition().x >= attacker.GetPosition().x ? 1 : -1;
        Tweens.Stop(model);
        Tweens.Move(model, new Vec3(0, y / 1000f, x / 1000f * away * unit.GetFaceDirection()), duration / 1000f);
    }

    /// <summary>Moves the model back to the position of its unit. The duration is in ms.</summary>
    public static void ResetAvatarTransformPos(int unitId, int duration)
    {
        if (GetModel(unitId) is not { } model)
            return;
        Tweens.Stop(model);
        if (duration == 0)
            model.Position = default;
        else
            Tweens.Move(model, default, duration / 1000f);
    }

    /// <summary>Sets the scale of the model in percent.</summary>
    public static void ChangeUnitAvatarScale(int unitId, int scale)
    {
        GetUnit(unitId)?.Avatar.ScalePercent = scale;
        GetModel(unitId)?.Scale = Vec3.One * (scale / 100f);
    }

    /// <summary>Returns the model scale that a script has set, in percent. The default is 100.</summary>
    public static int GetUnitAvatarScale(int unitId) => GetUnit(unitId)?.Avatar.ScalePercent ?? 100;

    private static int GetEffectId(SceneObject? effect) => effect == null ? 0 : BattleView.Effects.GetSpawnId(effect);

    private static SceneObject? GetModel(int unitId) => GetUnit(unitId)?.Avatar.m_ModelObj;

    private static SceneObject? SpawnAttachedEffect(int unitId, string? name, string? binding, bool controlLife, bool isForceShow, out bool isBound)
    {
        isBound = false;
        if (GetUnit(unitId) is not { } unit || UnitVisualEffects.Spawn(unit, name, controlLife, isForceShow) is not { } effect)
            return null;
        isBound = UnitVisualEffects.Attach(effect, unit, binding);
        return effect;
    }

    private static int SpawnEffectAt(int unitId, Vec3 position, string? name, bool controlLife, bool isForceShow)
    {
        if (string.IsNullOrEmpty(name) || BattleView.Effects.SpawnEffect(unitId, name, controlLife, isForceShow) is not { } effect)
            return 0;
        effect.WorldPosition = position;
        return GetEffectId(effect);
    }
}
