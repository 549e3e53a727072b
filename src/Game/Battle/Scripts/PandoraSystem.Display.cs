using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Scripts;

// Effects and the looks of models. An effect's id is 0 wherever nobody looks: it serves ReleaseEffect and nothing else.
// With controlLife the effect stays until it is released; with isForceShow it shows whatever the player's settings are.
public static partial class PandoraSystem
{
    /// <summary>
    /// Plays an effect, named by its file in Effect, on a point of the unit's model, or at its root for an empty binding. An invisible actor gets
    /// none. Answers the effect's id.
    /// </summary>
    public static int PlayBindEffect(int actorId,
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effectPath, string? binding, bool controlLife = false, bool isForceShow = false) =>
        HasBuffStatus(actorId, BUFF_TYPE.Invisibility) ? 0 : SpawnAttachedEffect(actorId, effectPath, binding, controlLife, isForceShow, out _)?.Id ?? 0;

    /// <summary>The same, also for an invisible actor, shifted by pos in world units and turned by angle in degrees.</summary>
    public static int PlayEffectToUnitBinding(
        int actorId, string? effectPath, string? binding, Vec3 pos, Vec3 angle, bool controlLife = false, bool isForceShow = false)
    {
        if (SpawnAttachedEffect(actorId, effectPath, binding, controlLife, isForceShow, out bool isBound) is not { } effect)
            return 0;
        if (isBound)
            (effect.Position, effect.EulerAngles) = (pos, angle);
        return effect.Id;
    }

    /// <summary>Plays an effect at a point in world units, and answers its id. The unit only decides whose effect it is, and need not exist.</summary>
    public static int PlayEffectToPosition(int actorId, Vec3 pos, [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effectPath,
        bool controlLife = false, bool isForceShow = false) =>
        SpawnEffectAt(actorId, new FVector3(pos).vector3, effectPath, controlLife, isForceShow);

    /// <summary>Plays an effect where the unit is now, and answers its id. The effect does not follow the unit.</summary>
    public static int PlayNonBindEffectInTarget(int actorId, [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effectPath, bool controlLife = false,
        bool isForceShow = false) =>
        GetModel(actorId) is { } model ? SpawnEffectAt(actorId, model.WorldPosition, effectPath, controlLife, isForceShow) : 0;

    /// <summary>Plays an effect that shows the passing of so many ms, and stays until it is released. Answers its id.</summary>
    public static int PlayProgressEffect(int actorId, [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effectPath, int duration)
    {
        int id = PlayBindEffect(actorId, effectPath, "", controlLife: true, isForceShow: true);
        if (id != 0 && GameObjectPools.Instance.Get(id)?.Get<EffectProgressPlayCtrl>() is { } progress)
        {
            progress.SetPlayDuration(duration);
            progress.Play();
        }
        return id;
    }

    /// <summary>Ends an effect by its id.</summary>
    public static void ReleaseEffect(int instanceId) => BattleView.Effects.Release(instanceId);

    /// <summary>Plays an effect before the interface's camera, and answers its id.</summary>
    public static int CreateUICameraEff([RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] string? effName, bool controlLife)
    {
        if (string.IsNullOrEmpty(effName) || UIRoot.Instance?.m_UICamera is not { } camera
            || BattleView.Effects.SpawnEffect(effName, camera.Object, controlLife, 0) is not { } effect)
        {
            return 0;
        }
        effect.ResetTransform();
        effect.SetLayer(Layers.GetIndex("UI"), includeChildren: true);
        return effect.Id;
    }

    /// <summary>Plays an effect on the unit's surface. The duration is in seconds, 0 for the effect's own; a speed of 1 is the normal one.</summary>
    public static void UnitPlayShaderEffect(int unitId, string? name, float duration = 0, float speed = 1) =>
        GetUnit(unitId)?.Avatar.PlayShaderEffect(name, duration, speed);

    /// <summary>Shows life that flows from the source to the unit.</summary>
    public static void UnitPlaySpecialRecoverHpEffect(int unitId, int srcUnitId)
    {
        if (GetUnit(unitId) is not { } unit || GetUnit(srcUnitId) is not { } source)
            return;
        if (unit is not BattleHero || (unit.IsMainActor() ? BattleQualitySetting.IsShowSelfBattleEff : BattleQualitySetting.IsShowFriendBattleEff))
            BattleHelper.PlayRecoverBloodEff(source.GetPosition().vector3, unit);
    }

    /// <summary>Has no effect: it is noted on an invisible monster that does not serve this client's hero, and nothing looks at it.</summary>
    public static void SetSelfInvisibleMonsterEffEnable(int entityId, bool isEnable)
    {
        if (GetMonster(entityId) is { monsterType: MONSTER_TYPE.Invisible } monster && GetMainActor() is { } own && monster.MasterId != own.EntityIndex)
            monster.IsInvMonsterEffEnable = isEnable;
    }

    /// <summary>Shifts the model by thousandths of a world unit within so many ms: x away from the attacker, y up.</summary>
    public static void SetAvatarTransformShake(int unitId, int attackerId, int x, int y, int duration)
    {
        if (GetUnit(unitId) is not { Avatar.m_ModelObj: { } model } unit || GetUnit(attackerId) is not { } attacker)
            return;
        int away = unit.GetPosition().x >= attacker.GetPosition().x ? 1 : -1;
        Tweens.Stop(model);
        Tweens.Move(model, new Vec3(0, y / 1000f, x / 1000f * away * unit.GetFaceDirection()), duration / 1000f);
    }

    /// <summary>Takes the model back to its unit within so many ms.</summary>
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

    /// <summary>Sets the size of the model, in per cent.</summary>
    public static void ChangeUnitAvatarScale(int unitId, int scale)
    {
        GetUnit(unitId)?.Avatar.ScalePercent = scale;
        GetModel(unitId)?.Scale = Vec3.One * (scale / 100f);
    }

    /// <summary>The per cent that a script has set last, else 100: the same with and without a model.</summary>
    public static int GetUnitAvatarScale(int unitId) => GetUnit(unitId)?.Avatar.ScalePercent ?? 100;

    private static SceneObject? GetModel(int unitId) => GetUnit(unitId)?.Avatar.m_ModelObj;

    private static SceneObject? SpawnAttachedEffect(int unitId, string? name, string? binding, bool controlLife, bool isForceShow, out bool isBound)
    {
        isBound = false;
        if (GetUnit(unitId) is not { } unit || UnitEffects.Spawn(unit, name, controlLife, isForceShow) is not { } effect)
            return null;
        isBound = UnitEffects.Attach(effect, unit, binding);
        return effect;
    }

    private static int SpawnEffectAt(int unitId, Vec3 position, string? name, bool controlLife, bool isForceShow)
    {
        if (string.IsNullOrEmpty(name) || BattleView.Effects.SpawnEffect(unitId, name, controlLife, isForceShow) is not { } effect)
            return 0;
        effect.WorldPosition = position;
        return effect.Id;
    }
}
