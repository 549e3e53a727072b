using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.View;

/// <summary>A unit's root scene object and the model attached to it. In headless mode, there is no model.</summary>
public sealed class UnitAvatar
{
    private IUnitModel m_Model = NullUnitModel.Instance;
    private bool _isShown = true, _isModelShown = true; // separate flags, so that ShowModel does not undo Hide

    public UnitAvatar(BattleUnit owner)
    {
        m_Owner = owner;
        m_AvatarShaker = new UnitAvatarShake(this);
    }

    /// <summary>The unit that owns the avatar. It changes when another hero takes over the avatar.</summary>
    public BattleUnit m_Owner;

    public SceneObject? m_RootTransform { get; private set; }
    public UnitAvatarShake m_AvatarShaker { get; }
    /// <summary>Stores the model scale set by a battle script, in percent. Changing this value does not scale the model.</summary>
    public int ScalePercent = 100;

    /// <summary>Whether the model is visible. False if the avatar, its model or the unit itself is hidden.</summary>
    public bool IsShow => IsEnabled && m_Owner.IsVisibleToLocalPlayer;

    internal bool IsEnabled => _isShown && _isModelShown;

    /// <summary>Whether the model is half transparent, because only its own player can see it.</summary>
    public bool IsTranslucent => m_Owner.IsTranslucent;

    /// <summary>The scene object of the model, or null in headless mode. It is a child of the root object.</summary>
    public SceneObject? m_ModelObj => m_Model.ModelObj;

    public IUnitModel Model => m_Model;

    public void Create(PlayerData data) => CreateModel(new SceneObject($"Player_{data.Uid}_{data.Seat}")).Create(data);
    public void Create(PetConfig? config, string? res, BattlePetInfo? info) => CreateModel(new SceneObject("Pet")).Create(config, res, info);
    public void Create(SummonConfig config, SceneObject root) => CreateModel(new SceneObject("Summon", root)).Create(config);
    public void Create(MonsterConfig config, SceneObject root) => CreateModel(new SceneObject("Monster", root)).Create(config);
    public void Create(DestructConfig config, SceneObject root) => CreateModel(new SceneObject("Destruct", root)).Create(config);

    private IUnitModel CreateModel(SceneObject root)
    {
        m_RootTransform = root;
        return m_Model = BattleView.Units.CreateModel(this);
    }

    /// <summary>Replaces the monster's model with that of the given monster.</summary>
    public void ResetMonsterAvatar(MonsterConfig config) => m_Model.ResetMonsterAvatar(config);
    /// <summary>Unused. Reloads the unit's current model and weapons.</summary>
    public void RestoreShapeShiftModel() => m_Model.RestoreShapeShiftModel();

    public void Show() => SetVisibilityFlag(ref _isShown, true);
    public void Hide() => SetVisibilityFlag(ref _isShown, false);
    public void ShowModel() => SetVisibilityFlag(ref _isModelShown, true);
    public void HideModel() => SetVisibilityFlag(ref _isModelShown, false);
    public void SetColorIntensity(float intensity) => m_Model.SetColorIntensity(intensity);
    /// <summary>Switches the hero's outfit to its battle version.</summary>
    public void ChangeBattleFashion() => m_Model.ChangeBattleFashion();

    /// <summary>
    /// Shows the given weapon, or hides the current weapon if the equipment id is 0. If weaponLocate is 2, the unit holds a weapon in each hand.
    /// </summary>
    public void RefreshWeapon(int equipId, int weaponLocate, int strengLv, int growthLv) => m_Model.RefreshWeapon(equipId, weaponLocate, strengLv, growthLv);

    /// <summary>
    /// Starts a shader effect. With a duration of 0, it runs until it is stopped. Returns the id of the effect, or 0 if no effect was started.
    /// </summary>
    public int PlayShaderEffect(string? name, float seconds, float speed = 1) => m_Model.PlayShaderEffect(name, seconds, speed);
    public void PauseShaderEffect(int id, bool pause) => m_Model.PauseShaderEffect(id, pause);
    public void StopShaderEffect(int id) => m_Model.StopShaderEffect(id);

    /// <summary>Returns the scene object that plays the unit's sounds.</summary>
    public SceneObject? GetAudioTrans(bool isPitchChange) => m_Model.GetAudioTrans(isPitchChange) ?? m_RootTransform;

    public void UpdateRotation(float x, float y, float z)
    {
        if (m_RootTransform != null)
            m_RootTransform.EulerAngles = new Vec3(x, y, z);
    }

    public void UpdateGraphic(int delta) => m_Model.UpdateGraphic(delta);

    public void Dispose()
    {
        m_AvatarShaker.Stop(true);
        m_Model.Dispose();
        m_Model = NullUnitModel.Instance;
        m_RootTransform?.Destroy();
        m_RootTransform = null;
    }

    internal void ApplyVisibility() => m_Model.ApplyVisibility();

    private void SetVisibilityFlag(ref bool flag, bool isOn)
    {
        flag = isOn;
        ApplyVisibility();
    }
}

/// <summary>The model of a unit, with its outfit, weapons and shader effects.</summary>
public interface IUnitModel
{
    SceneObject? ModelObj => null;
    SceneObject? MainWeapon => null;
    SceneObject? SubWeapon => null;

    void Create(PlayerData data) { }
    void Create(PetConfig? config, string? res, BattlePetInfo? info) { }
    void Create(SummonConfig config) { }
    void Create(MonsterConfig config) { }
    void Create(DestructConfig config) { }
    void ResetMonsterAvatar(MonsterConfig config) { }
    void RestoreShapeShiftModel() { }

    /// <summary>Shows or hides the model according to <see cref="UnitAvatar.IsShow"/>.</summary>
    void ApplyVisibility() { }
    void SetColorIntensity(float intensity) { }
    void ChangeBattleFashion() { }
    void RefreshWeapon(int equipId, int weaponLocate, int strengLv, int growthLv) { }
    int PlayShaderEffect(string? name, float seconds, float speed) => 0;
    void PauseShaderEffect(int id, bool pause) { }
    void StopShaderEffect(int id) { }
    SceneObject? GetAudioTrans(bool isPitchChange) => null;

    /// <summary>
    /// Shakes the model when it is hit. The direction of the hit is 1 for +x or -1 for -x. The config defines the distance, speed and duration.
    /// </summary>
    void Shake(BattleExpressionConfig config, int direction) { }
    /// <summary>Stops the shaking. The model jumps back to its original position if immediate is true, otherwise it moves back gradually.</summary>
    void StopShake(bool immediate) { }
    bool IsShaking => false;
    SceneObject? ShakeTarget => null;

    void UpdateGraphic(int delta) { }
    void Dispose() { }
}

/// <summary>The unit model for headless mode.</summary>
public sealed class NullUnitModel : IUnitModel
{
    public static readonly IUnitModel Instance = new NullUnitModel();
}

/// <summary>Shakes the model of a unit when it is hit.</summary>
public sealed class UnitAvatarShake(UnitAvatar avatar)
{
    public bool m_IsShaking => avatar.Model.IsShaking;
    public SceneObject? m_ShakeTrans => avatar.Model.ShakeTarget;

    public void Shake(BattleExpressionConfig config, int direction) => avatar.Model.Shake(config, direction);
    public void Stop(bool immediate) => avatar.Model.StopShake(immediate);
}
