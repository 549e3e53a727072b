using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.States;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>Base class of objects that react to nearby heroes but do not take part in combat.</summary>
public abstract class BattleInteractable : BattleEntity
{
    protected const string IdleState = "action_idle", InteractState = "action_skill_0", FinishedState = "action_skill_1";

    /// <summary>Type of the interaction prompt that the scripted UI shows above the object.</summary>
    protected const int InteractionPromptType = 1;

    /// <summary>Half extents of the trigger area along the x and z axes.</summary>
    private FVector2 m_TriggerSize;

    private AnimationStateSetOverride? _stateSetOverride;

    public ulong Uid { get; private set; }
    public SceneObject? Root { get; private set; }
    /// <summary>True while a hero is close enough to interact, even if the object shows no prompt. Treasure boxes ignore the heroes of other players.</summary>
    public bool IsTipping { get; protected set; }

    protected SceneObject? Model { get; private set; }
    protected Animator? m_Animator { get; private set; }

    public virtual bool OnTrigger(FVector3 pos) => Math.Abs(pos.x - m_Position.x) <= m_TriggerSize.x && Math.Abs(pos.z - m_Position.z) <= m_TriggerSize.y;

    /// <summary>Sets the clips for the three animation states of the model. All clips are in the same folder.</summary>
    public void RefreshAnimator(string? aniClipPath, string? before, string? inter, string? after)
    {
        if (m_Animator?.States is not { } states)
            return;
        _stateSetOverride ??= states.CreateOverride();
        _stateSetOverride.Apply(new AnimationClipOverrides(_stateSetOverride)
        {
            [IdleState] = LoadClip(aniClipPath, before),
            [InteractState] = LoadClip(aniClipPath, inter),
            [FinishedState] = LoadClip(aniClipPath, after),
        });
        m_Animator.States = _stateSetOverride;
        m_Animator.CrossFade(IdleState, 0);
    }

    public override void UpdatePositionGraphic(float lerpValue) => Root?.Position = m_Position.vector3;
    public override void UpdateRotationGraphic() => Root?.EulerAngles = m_Rotation.vector3;
    public override void UpdateScaleGraphic() => Root?.Scale = m_Scale.vector3;

    public override void Dispose()
    {
        _stateSetOverride?.Destroy();
        Root?.Destroy();
        (_stateSetOverride, Root, Model, m_Animator) = (null, null, null, null);
        base.Dispose();
    }

    protected static AnimationClip? LoadClip(string? folder, string? name) =>
        string.IsNullOrEmpty(name) ? null : ResourcesManager.Instance.LoadAnimClip($"{folder}/{name}");

    protected void InitEntity(ENTITY_TYPE type, ulong uid, LevelEntityData data, Vec2 triggerSize, SceneObject? parent)
    {
        (Type, Uid) = (type, uid);
        Root = new SceneObject($"{type}_{uid}", parent);
        SetPosition(new FVector3(data.position), true);
        SetRotation(new FVector3(data.rotation), true);
        m_TriggerSize = new FVector2(triggerSize);
    }

    protected void LoadModel(string resId)
    {
        Model = ResourcesManager.Instance.LoadNPC(resId)?.Instantiate(Root);
        m_Animator = Model?.Get<Animator>();
        Root.SetLayer("Model", true);
    }
}
