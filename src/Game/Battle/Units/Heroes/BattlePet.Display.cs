using Frameward.Game.Battle.States;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Units.Heroes;

// Visuals of a pet, including the effects of awakened equipment. Nothing in this file affects the simulation.
public partial class BattlePet
{
    private readonly List<SceneObject> ListAwakenIdleAniEffect = [];
    private SceneObject? AwakenRunAniEffect;
    private SceneObject? FollowModel;

    /// <summary>Whether the player's settings allow the pet to be displayed.</summary>
    public bool CanSettingShow => BattleQualitySetting.PetDisplayEnable(Master);

    /// <summary>False if the settings or the scene layers hide the pet. An invisibility buff on the master does not hide the pet.</summary>
    internal override bool IsVisibleToLocalPlayer => base.IsVisibleToLocalPlayer && CanSettingShow && Master.CurScene.CheckHeroVisible(Master);

    public void Show(bool isShow)
    {
        if (isShow)
            Avatar.Show();
        else
            Avatar.Hide();
        CheckVisibleInScene();
    }

    /// <summary>Updates the visibility of the pet and all of its effects.</summary>
    public override void CheckVisibleInScene()
    {
        base.CheckVisibleInScene();
        FollowModel?.Active = Avatar.IsShow;
        SetPetEffect(GetCurActionStateId() == ACTION_STATE.Idle, GetCurActionStateId() == ACTION_STATE.Run);
    }

    /// <summary>Creates the pet's shadow from its configured foot effect. A pet without a foot effect has no shadow.</summary>
    public override void AddShadow()
    {
        if (m_Shadow == null && !string.IsNullOrEmpty(BattlePetInfo.footEffect))
        {
            m_ShadowScale = Vec3.One * BattlePetInfo.footEffectSize;
            m_Shadow = SpawnShadow(BattlePetInfo.footEffect);
        }
        base.AddShadow();
    }

    public override void UpdateGraphic(int delta, float lerpValue)
    {
        base.UpdateGraphic(delta, lerpValue);
        if (FollowModel.Exists())
            MoveAwakenedModelToPet(FollowModel!.WorldPosition.Y);
    }

    public void SetPetEffect(bool isIdle, bool isRun)
    {
        AwakenRunAniEffect?.Active = isRun && Avatar.IsShow;
        foreach (var effect in ListAwakenIdleAniEffect)
            effect.Active = isIdle && Avatar.IsShow;
    }

    /// <summary>Restarts the idle effects of an awakened pet. Called after every idle animation.</summary>
    public void ReplayIdleState()
    {
        foreach (var effect in ListAwakenIdleAniEffect)
        {
            effect.Active = false;
            effect.Active = Avatar.IsShow;
        }
    }

    private static SceneObject? SpawnAttachedEffect(string? effect, SceneObject owner, SceneObject model, string? bind)
    {
        if (string.IsNullOrEmpty(effect))
            return null;
        var point = string.IsNullOrEmpty(bind) ? owner : owner.GetChildWithName(bind) ?? EffectDot.GetDotTrans(model, bind) ?? owner;
        var instance = ResourcesManager.Instance.LoadEffectPrefab(effect)?.Instantiate(point);
        instance?.ResetTransform();
        return instance;
    }

    private static void SetAwakenedIdleAnimation(SceneObject model, PetEquipAwakenConfig awakening)
    {
        if (string.IsNullOrEmpty(awakening.idleAniawaken) || model.Get<Animator>() is not { States: { } states } animator)
            return;
        if (ResourcesManager.Instance.LoadAnimClip($"{awakening.aniClipPath}/{awakening.idleAniawaken}") is not { } clip)
        {
            GameLog.LogWarning("Awaken Follow Pet Model Get AnimClip Is Null:" + awakening.idleAniawaken);
            return;
        }
        var overrides = states.CreateOverride();
        if (states["action_idle"] is { } placeholder)
            overrides.Apply([new AnimationClipOverride(placeholder, clip)]);
        animator.States = overrides;
    }

    private void StateCallback(ACTION_STATE enterState, ACTION_STATE exitState) =>
        SetPetEffect(enterState == ACTION_STATE.Idle, enterState == ACTION_STATE.Run);

    private void CreatAwakenModelAndEffect()
    {
        if (FollowModel != null || ListAwakenIdleAniEffect.Count > 0 || BattlePetInfo.awakenLv < 1
            || Avatar is not { m_ModelObj: { } model, m_RootTransform: { } root }
            || DataManager.GetContainer<PetEquipAwakensConfig>().GetData(BattlePetInfo.equipConfigId, BattlePetInfo.awakenLv) is not { } awakening)
            return;
        foreach (var effect in awakening.battleIdleAniEffects ?? [])
            if (SpawnAttachedEffect(effect.eff, root, model, effect.bind) is { } instance)
                ListAwakenIdleAniEffect.Add(instance);
        AwakenRunAniEffect = SpawnAttachedEffect(awakening.runAniEffect, root, model, null);
        if (!string.IsNullOrEmpty(awakening.awakenModel))
            FollowModel = ResourcesManager.Instance.LoadMonster(awakening.awakenModel, 0)?.Instantiate();
        if (FollowModel != null)
            InitAwakenedModel(FollowModel, awakening);
    }

    private void InitAwakenedModel(SceneObject model, PetEquipAwakenConfig awakening)
    {
        model.EulerAngles = Vec3.Zero;
        model.Scale = Vec3.One * (awakening.idleSize?.size ?? 1);
        MoveAwakenedModelToPet(awakening.idleSize?.height ?? 0);
        SetAwakenedIdleAnimation(model, awakening);
        foreach (string name in awakening.hiddenEffects ?? [])
            model.GetChildWithName(name)?.Active = false;
        foreach (var effect in awakening.awakenEffects ?? [])
            SpawnAttachedEffect(effect.eff, model, model, effect.bind);
    }

    private void MoveAwakenedModelToPet(float height)
    {
        if (Avatar.m_RootTransform is { } root)
            FollowModel?.WorldPosition = new Vec3(root.WorldPosition.X, height, root.WorldPosition.Z);
    }

    /// <summary>Destroys the extra model that awakened equipment adds to the pet. The effects are destroyed later, with the pet's avatar.</summary>
    private void DisposeAwakenedModel()
    {
        if (FollowModel.Exists())
            FollowModel!.Destroy();
        FollowModel = AwakenRunAniEffect = null;
        ListAwakenIdleAniEffect.Clear();
    }
}
