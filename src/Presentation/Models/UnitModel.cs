using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Models;

/// <summary>Manages the visible model of a unit, including its outfit and weapons. The simulation moves the model's parent object.</summary>
internal sealed class UnitModel(UnitAvatar avatar) : IUnitModel
{
    /// <summary>The outline colour of the silhouette that is drawn when the local hero is hidden behind a large boss.</summary>
    private static readonly Color LocalHeroSilhouetteColor = Color.FromRgb(0xFFE6A8, 0.75f);

    /// <summary>The tint of enemy heroes that have the same model as an ally.</summary>
    private static readonly Color EnemyTint = new(1.25f, 0.6f, 0.72f);

    private readonly ShaderEffects _shaderEffects = new(avatar);
    private readonly BodyShake _shake = new();
    private readonly Outfit _outfit = new();
    private readonly WeaponModels _weapons = new();
    private readonly List<ModelInstance> _modelInstanceBuffer = [];
    private bool _wearsBattleOutfit;
    private float _colorIntensity = 1;
    private (Color Tone, Color Flash, float Fade, Color Through) _appliedColors;
    private PlayerData? _player;
    private MonsterConfig? _monsterConfig;
    private int _monsterShaderEffectId;
    private (int Id, int Locate, int Strength, int Growth) _weaponParameters;
    private SceneObject? _variablePitchAudioObject;

    public SceneObject? ModelObj { get; private set; }
    public SceneObject? MainWeapon => _weapons.Main;
    public SceneObject? SubWeapon => _weapons.Sub;
    public bool IsShaking => _shake.IsShaking;
    public SceneObject? ShakeTarget => ModelObj;

    private static ResourcesManager Resources => ResourcesManager.Instance;

    public void Create(PlayerData data)
    {
        _player = data;
        ReplaceModel(Resources.LoadActor(data.modelRes ?? ""));
        ApplyOutfit();
    }

    public void Create(PetConfig? config, string? res, BattlePetInfo? info)
    {
        ReplaceModel(Resources.LoadMonster(res ?? "", 0));
        if (ModelObj == null || info == null)
            return;
        foreach (var (bind, effect) in info.effects)
            Outfit.AttachEffect(effect, EffectDot.GetDotTrans(ModelObj, bind) ?? ModelObj);
    }

    public void Create(SummonConfig config) => ReplaceModel(Resources.LoadSummon(config.resId ?? ""));

    public void Create(MonsterConfig config) => ResetMonsterAvatar(config);

    public void Create(DestructConfig config)
    {
        ReplaceModel(Resources.LoadNPC(config.resId ?? ""));
        if (ModelObj == null && !string.IsNullOrEmpty(config.resId))
            GameLog.LogErrorFormat("Destructible model res is not exist. model:{0}", config.resId);
    }

    public void ResetMonsterAvatar(MonsterConfig config)
    {
        _monsterConfig = config;
        ReplaceModel(Resources.LoadMonster(config.resId ?? "", config.modelsData));
        _monsterShaderEffectId = PlayShaderEffect(config.customShaderEffect, 0, 1);
    }

    public void RestoreShapeShiftModel()
    {
        if (_player != null)
            Create(_player);
        else if (_monsterConfig != null)
            ResetMonsterAvatar(_monsterConfig);
        RefreshWeapon(_weaponParameters.Id, _weaponParameters.Locate, _weaponParameters.Strength, _weaponParameters.Growth);
    }

    public void ApplyVisibility() => ModelObj?.Active = avatar.IsShow;

    public void SetColorIntensity(float intensity) => _colorIntensity = intensity == 0 ? 1 : intensity;

    public void ChangeBattleFashion()
    {
        _wearsBattleOutfit = true;
        ApplyOutfit();
        RefreshWeapon(_weaponParameters.Id, _weaponParameters.Locate, _weaponParameters.Strength, _weaponParameters.Growth);
    }

    public void RefreshWeapon(int equipId, int weaponLocate, int strengLv, int growthLv)
    {
        _weaponParameters = (equipId, weaponLocate, strengLv, growthLv);
        _weapons.RemoveWeapons();
        if (ModelObj != null && equipId != 0 && DataManager.GetContainer<EquipsConfig>().GetData(equipId) is { } row)
        {
            var fashion = avatar.m_Owner.CanUseWeaponFashion(equipId) ? avatar.m_Owner.GetWeaponFashion() : default;
            _weapons.CreateWeapons(ModelObj, row, fashion, weaponLocate);
            _weapons.ApplyMaterialRimColor(growthLv > 0 ? row.equipGrowthMatId : strengLv > 0 ? row.equipMatId : 0);
        }
        ApplyColors();
    }

    public int PlayShaderEffect(string? name, float seconds, float speed) => _shaderEffects.Play(name, seconds, speed);
    public void PauseShaderEffect(int id, bool pause) => _shaderEffects.Pause(id, pause);
    public void StopShaderEffect(int id) => _shaderEffects.Stop(id);

    /// <summary>
    /// Returns the object that plays pitch-shifted sounds, or null if isPitchChange is false. Other sounds are played on the unit's root object.
    /// </summary>
    public SceneObject? GetAudioTrans(bool isPitchChange) =>
        isPitchChange && ModelObj != null ? _variablePitchAudioObject ??= new SceneObject("Voice", avatar.m_RootTransform) : null;

    public void Shake(BattleExpressionConfig config, int direction) => _shake.Start(ModelObj, config, direction);
    public void StopShake(bool immediate) => _shake.Stop(immediate);

    public void UpdateGraphic(int delta)
    {
        _shake.Update(delta);
        _weapons.Update(delta);
        float fade = avatar.m_Owner is BattleHero { IsRebirthProtect: true } ? 1 - BattleUiHelper.Global.invincibleAlpha : avatar.IsTranslucent ? 0.5f : 0;
        var enemyTint = NeedsEnemyTint() ? EnemyTint : Color.White;
        var tint = new Color(_colorIntensity * enemyTint.R, _colorIntensity * enemyTint.G, _colorIntensity * enemyTint.B);
        var colors = (tint == Color.White ? default : tint, _shaderEffects.Update(delta), fade, avatar.m_Owner.IsMainActor() ? LocalHeroSilhouetteColor
            : default);
        if (colors == _appliedColors)
            return;
        _appliedColors = colors;
        ApplyColors();
    }

    public void Dispose()
    {
        _shake.Stop(immediate: true);
        _shaderEffects.Stop(_monsterShaderEffectId);
        _weapons.RemoveWeapons();
        _outfit.RemoveOutfit();
        ModelObj?.Destroy();
        ModelObj = null;
    }

    private bool NeedsEnemyTint()
    {
        if (!ClientPlayer.IsPvp || avatar.m_Owner is not BattleHero hero || HpBar.IsAlly(hero))
            return false;
        foreach (var other in hero.CurScene.GetAllHeros())
            if (other.UnitData.JobId == hero.UnitData.JobId && HpBar.IsAlly(other))
                return true;
        return false;
    }

    /// <summary>Replaces the model. If the prefab is null, the unit has no visible model.</summary>
    private void ReplaceModel(Prefab? prefab)
    {
        var previousModel = ModelObj;
        Dispose();
        if (prefab == null)
            return;
        ModelObj = prefab.Instantiate(avatar.m_RootTransform);
        ModelObj.ResetTransform();
        ModelObj.Scale = Vec3.One * (avatar.ScalePercent / 100f);
        ModelObj.SetLayer(Layers.GetOrAddIndex("Model"), true);
        if (previousModel != null)
            MovePooledEffects(previousModel, ModelObj);
        ApplyVisibility();
        ApplyColors();
    }

    /// <summary>Moves pooled effects to the new model, because the buffs and skills that own them are still active.</summary>
    private static void MovePooledEffects(SceneObject previousModel, SceneObject model)
    {
        foreach (var point in (SceneObject[])[previousModel, .. previousModel.Children])
            foreach (var attachment in point.Children.Where(static child => GameObjectPools.Instance.Get(child.Id) != null).ToArray())
                attachment.SetParent(point == previousModel ? model : model.Find(point.Name) ?? model);
    }

    private void ApplyOutfit()
    {
        if (ModelObj == null || _player == null)
            return;
        _outfit.PutOn(ModelObj, _player, _wearsBattleOutfit);
        avatar.m_Owner.SetWeaponFashionData(_outfit.Weapon);
        ApplyColors();
    }

    private void ApplyColors()
    {
        if (ModelObj == null)
            return;
        ModelObj.GetAll(_modelInstanceBuffer, includeChildren: true, includeInactive: true);
        foreach (var instance in _modelInstanceBuffer)
        {
            // Attached effects are on a different layer. Do not tint them, because they are reused by other units.
            if (instance.SceneObject.Layer != ModelObj.Layer)
                continue;
            instance.SetEffectColor(ModelEffect.Tint, _appliedColors.Tone);
            instance.SetEffectColor(ModelEffect.Flash, _appliedColors.Flash);
            instance.SetEffectColor(ModelEffect.Fade, new Color(0, 0, 0, _appliedColors.Fade));
            instance.SetEffectColor(ModelEffect.Silhouette, _appliedColors.Through);
        }
    }
}
