using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Helpers;

// View-side helpers for the HUD elements, effects and animations of units. They do not change the battle state.
public partial class BattleHelper
{
    public static void SetBattleCameraEnable(bool enable)
    {
        if (BattleMain.Instance.Battle != null)
            BattleView.Camera.SetCameraEnable(enable);
    }

    /// <summary>
    /// Shows a timer above the actor for the given time in ms. Counts down if <c>back</c> is true, and up otherwise. <c>hudResName</c> is the font of the
    /// digits.
    /// </summary>
    public static void SetHudCountTime(BattleActor? actor, bool isShow, bool back, int time, string? hudResName)
    {
        if (actor?.GetHud<UnitCountdownHud>(HUD_TYPE.Countdown) is not { } hud)
            return;
        if (isShow && time > 0)
            hud.SetTime(back, time, hudResName);
        else
            hud.SetActive(false);
    }

    /// <summary>Shows a countdown above the actor. The time is in ms.</summary>
    public static void SetHudTextCountTime(BattleActor? actor, bool isShow, int time)
    {
        if (actor?.GetHud<UnitTextCountdownHud>(HUD_TYPE.TextCountdown) is not { } hud)
            return;
        if (isShow && time > 0)
            hud.SetTime(time);
        else
            hud.SetActive(false);
    }

    public static void SetActorName(BattleActor? actor, bool bShow, string? name)
    {
        if (actor?.GetHud<UnitNameHud>(HUD_TYPE.Name) is not { } hud)
            return;
        hud.SetActive(bShow);
        if (bShow)
            hud.SetText(name);
    }

    /// <summary>Shows a tip about a boss. <c>content</c> is the localization key of the text.</summary>
    public static void ShowBossTip1(string? content) => GameLuaBridge.ShowBossTip1(content);

    /// <summary>Returns the localization key of a cosmetic item's name. The name depends on the sex of the local player's character.</summary>
    public static string GetFashionNameBySex(FashionConfig? config)
    {
        if (config == null || BattlePlayerManager.Instance.GetMainPlayer()?.Data is not { } player)
            return "";
        return (player.Sex == Sex.Woman ? config.womanName : config.manName) ?? "";
    }

    /// <summary>Updates the weapon model of an actor. The upgrade and growth levels only affect the rim colour.</summary>
    public static void RefreshWeapon(BattleActor? actor, EquipConfig? equipConfig, int strengLv, int growthLv)
    {
        if (actor != null && equipConfig != null)
            actor.Avatar.RefreshWeapon(equipConfig.id, equipConfig.weaponLocate, strengLv, growthLv);
    }

    /// <summary>Returns whether this client is a spectator that is still catching up behind the loading screen.</summary>
    internal static bool IsSpectatorCatchingUpWhileLoading() =>
        FrameSyncMgr.Instance.WatchBattle && BattleManager.Instance.m_BattleEntrance is WatchBattleEntrance { m_IsLoadingFrameChasing: true };

    /// <summary>Plays an animation clip on a weapon model.</summary>
    internal static void RefreshAnimator(SceneObject weaponModel, AnimationClip? clip)
    {
        if (clip == null)
            return;
        var player = weaponModel.GetOrAdd<AnimationPlayer>();
        player.Clip = clip;
        player.Play();
    }

    /// <summary>
    /// Shows or hides an actor, and allows its animator to skip pose updates while it is hidden. Does not show a model that was hidden with
    /// <see cref="UnitAvatar.HideModel"/>.
    /// </summary>
    public static void AvatarShowAndHide(BattleActor actor, bool show)
    {
        if (show)
            actor.Avatar.Show();
        else
            actor.Avatar.Hide();
        actor.AniController?.SetCullMode(show ? AnimatorCullingMode.None : AnimatorCullingMode.Pose);
    }

    /// <summary>Marks an effect as spawned by a skill.</summary>
    public static void SetEffTypeToSkill(SceneObject? go)
    {
        if (go.Exists())
            (go!.Get<SkillEffectFlag>() ?? go.Add<SkillEffectFlag>()).isGenFromSkill = true;
    }

    /// <summary>Spawns an effect on the given object, at the attachment point from the effect config if there is one.</summary>
    public static SceneObject? AddEffectIdToGameObject(SceneObject? parent, int effectId)
    {
        if (parent == null || DataManager.GetContainer<EffectsConfig>().GetData(effectId) is not { resId: { } path } config)
            return null;
        if (!string.IsNullOrEmpty(config.bind))
            parent = parent.GetChildWithName(config.bind) ?? parent;
        if (ResourcesManager.Instance.LoadEffectPrefab(path)?.Instantiate(parent) is not { } effect)
            return null;

        effect.ResetTransform();
        if (config.offset is { } offset)
            effect.Position = new Vec3(offset.x, offset.y, offset.z);
        if (config.rot is { } rotation)
            effect.EulerAngles = new Vec3(rotation.x, rotation.y, rotation.z);
        if (config.scale is { } scale)
            effect.Scale = new Vec3(scale.x, scale.y, scale.z);
        return effect;
    }

    /// <summary>Plays a healing effect that flies from the given position to the healed unit.</summary>
    public static void PlayRecoverBloodEff(Vec3 startPos, BattleUnit unit)
    {
        if (BattleView.Effects.SpawnEffect(unit.EntityIndex, "EF_Common_ZBDLGS_1_Red", 2000) is { } effect)
            FlyToAndRelease(effect, startPos + new Vec3(0, 0.4f, 0), unit.GetPosition().vector3 + new Vec3(0, 1, 0));

        static void FlyToAndRelease(SceneObject effect, Vec3 from, Vec3 to)
        {
            effect.WorldPosition = from;
            Tweens.Move(effect, to, 0.59f, world: true).OnComplete(() =>
            {
                if (!effect.Exists())
                    return;
                Tweens.Stop(effect);
                BattleView.Effects.Release(effect);
            });
        }
    }

    /// <summary>Pauses or resumes all particle effects and animations of an object and its children.</summary>
    public static void PauseEffect(SceneObject? go, bool paused)
    {
        if (!go.Exists())
            return;
        List<EffectInstance> particles = [];
        List<AnimationPlayer> clips = [];
        go!.GetAll(particles, includeChildren: true, includeInactive: false);
        go.GetAll(clips, includeChildren: true, includeInactive: false);
        foreach (var view in particles)
            view.Paused = paused;
        foreach (var clip in clips)
            if (clip.IsPlaying)
                clip.Speed = paused ? 0 : 1;
    }

    public static string GetPlayingAniName(AnimationPlayer? animation) => animation?.PlayingClipName ?? "";

    /// <summary>Returns the first visual hit reaction of the given type, such as a body shake. Returns null if the hit has none.</summary>
    public static BattleExpressionConfig? GetExpressionConfig(BattleEffectAttrConfig? attrConfig, BattleExpressionType type)
    {
        foreach (var expression in attrConfig?.expressions ?? [])
            if (expression.type == (int)type && DataManager.GetContainer<BattleExpressionsConfig>().GetData(expression.id) is { } config)
                return config;
        return null;
    }

    /// <summary>Shakes the unit's model if the hit defines a body shake. attackerDirection is the direction of the hit along the x axis: 1 or -1.</summary>
    public static void PlayBodyShakeExpression(BattleUnit unit, BattleEffectAttrConfig? attrConfig, int attackerDirection)
    {
        if (BattleView.IsShown && !unit.Avatar.m_AvatarShaker.m_IsShaking && GetExpressionConfig(attrConfig, BattleExpressionType.BodyShake) is { } shake)
            unit.Avatar.m_AvatarShaker.Shake(shake, attackerDirection);
    }

    public static void CustomActive(SceneObject? go, bool active)
    {
        if (go.Exists() && go!.Active != active)
            go.Active = active;
    }

    public static void CustomActive(Component? component, bool active) => CustomActive(component?.SceneObject, active);
}
