using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Models;

/// <summary>Manages the weapon models in a unit's hands, with their effects and animations.</summary>
internal sealed class WeaponModels
{
    private const int DualWieldWeaponPlacement = 2;

    private readonly List<WeaponAnimation> _animations = [];

    public SceneObject? Main { get; private set; }
    public SceneObject? Sub { get; private set; }

    /// <param name="fashion">The cosmetic item that replaces the configured weapon model, or default if there is none.</param>
    public void CreateWeapons(SceneObject model, EquipConfig row, in BattleFashionDisplayData fashion, int weaponLocate)
    {
        Main = CreateWeapon(model.Find("Bind_RWeapon"), row, fashion, isMain: true);
        Sub = weaponLocate == DualWieldWeaponPlacement ? CreateWeapon(model.Find("Bind_LWeapon"), row, fashion, isMain: false) : null;
    }

    /// <summary>Applies the rim colour of a material to the weapons. Does nothing if the id is 0.</summary>
    public void ApplyMaterialRimColor(int materialId)
    {
        if (materialId == 0 || DataManager.GetContainer<EquipMatsConfig>().GetData(materialId)?.rimColor is not { } rim)
            return;
        Main?.Get<ModelInstance>()?.SetEffectColor(ModelEffect.Rim, new Color(rim.r, rim.g, rim.b, rim.a));
        Sub?.Get<ModelInstance>()?.SetEffectColor(ModelEffect.Rim, new Color(rim.r, rim.g, rim.b, rim.a));
    }

    public void RemoveWeapons()
    {
        Main?.Destroy();
        Sub?.Destroy();
        Main = Sub = null;
        _animations.Clear();
    }

    public void Update(int delta)
    {
        foreach (var animation in _animations)
            animation.Update(delta);
    }

    private SceneObject? CreateWeapon(SceneObject? hand, EquipConfig row, in BattleFashionDisplayData fashion, bool isMain)
    {
        if (hand == null)
            return null;
        string? name = fashion.isInit ? fashion.modelRes : isMain ? row.modelResId : row.subModelResId;
        var weapon = ResourcesManager.Instance.LoadWeapon(name ?? "")?.Instantiate(hand)
            ?? (fashion.diyComponents == null ? null : new SceneObject("Look", hand));
        if (weapon == null)
            return null;
        weapon.SetLayer(hand.Layer, true);
        Outfit.AttachParts(fashion.diyComponents ?? [], weapon, ResourcesManager.Instance.LoadWeapon);
        foreach (var (effect, offset, rotation) in fashion.weaponEffects ?? [])
            if (BattleQualitySetting.IsEnableFashionEff && Outfit.AttachEffect(effect, weapon) is { } effectObject)
                (effectObject.Position, effectObject.EulerAngles) = (offset, rotation);

        var (delayedAnimationId, delay) = fashion.isInit ? (fashion.aniDelayConfigId, fashion.aniDelayMs) : (row.aniDelayMs?.ani ?? 0, row.aniDelayMs?.ms ?? 0);
        AddAnimationAndEffects(weapon, fashion.isInit ? fashion.aniShowId : row.aniShowId, 0, isMain);
        AddAnimationAndEffects(weapon, delayedAnimationId, delay, isMain);
        return weapon;
    }

    private void AddAnimationAndEffects(SceneObject weapon, int partAniId, int delay, bool isMain)
    {
        if (partAniId == 0 || DataManager.GetContainer<EquipPartAnisConfig>().GetData(partAniId) is not { } show)
            return;
        foreach (int id in show.baseEffects ?? [])
            if (BattleQualitySetting.EquipEffShowAble(id))
                BattleHelper.AddEffectIdToGameObject(weapon, id)?.Scale = Vec3.One;
        if (show is not { uiAniShow.aniName.Length: > 0, battleAniShow: { aniPath.Length: > 0, aniName.Length: > 0 } loop }
            || ResourcesManager.Instance.LoadAnimClip(ClipPaths.GetPath(loop.aniPath, loop.aniName)) is not { } clip)
            return;

        var effects = new List<SceneObject>();
        foreach (int id in (isMain ? show.aniEffects : show.subAniEffects) ?? [])
            if (BattleQualitySetting.EquipEffShowAble(id) && BattleHelper.AddEffectIdToGameObject(weapon, id) is { } effect)
                effects.Add(effect);
        effects.ForEach(effect => effect.Active = false);
        _animations.Add(new WeaponAnimation(weapon.Add<AnimationPlayer>(), clip, effects, delay, loop.time * 1000));
    }

    /// <summary>Plays a weapon animation with its effects after a delay. If a pause is set, repeats the cycle of delay, animation and pause.</summary>
    private sealed class WeaponAnimation(AnimationPlayer player, AnimationClip clip, List<SceneObject> effects, int delayMs, int pauseMs)
    {
        private int _elapsedMs;
        private bool _isPlaying;

        public void Update(int delta)
        {
            _elapsedMs += delta;
            if (pauseMs > 0)
                _elapsedMs %= delayMs + clip.LengthMs + pauseMs;
            bool isPlaying = _elapsedMs >= delayMs && (pauseMs <= 0 || _elapsedMs < delayMs + clip.LengthMs);
            if (isPlaying != _isPlaying)
                SetPlaying(isPlaying);
            if (!isPlaying || pauseMs > 0)
                return;
            foreach (var effect in effects)
                if (effect.Get<EffectInstance>() is { IsPlaying: false } ended)
                    ended.Restart();
        }

        private void SetPlaying(bool isPlaying)
        {
            _isPlaying = isPlaying;
            foreach (var effect in effects)
                effect.Active = isPlaying;
            player.Seek(0);
            player.Clip = isPlaying ? clip : null;
            player.Play();
        }
    }
}
