namespace Frameward.Game.Battle.View;

/// <summary>Controls the speed and pause state of all particles and animations of an effect.</summary>
public sealed class EffectPlayer : Component
{
    private readonly List<EffectInstance> _effectInstances = [];
    private readonly List<AnimationPlayer> _animationPlayers = [];

    public void SetSpeed(float speed)
    {
        CollectParticlesAndAnimations();
        foreach (var particles in _effectInstances)
            particles.Speed = speed;
        foreach (var clip in _animationPlayers)
            clip.Speed = speed;
    }

    public void Pause() => SetPaused(true);
    public void Play() => SetPaused(false);

    internal bool HasAttackWarning()
    {
        CollectParticlesAndAnimations();
        return _effectInstances.Exists(static particles => particles.HasAttackWarning);
    }

    private void SetPaused(bool paused)
    {
        CollectParticlesAndAnimations();
        foreach (var particles in _effectInstances)
            particles.Paused = paused;
        foreach (var clip in _animationPlayers)
            clip.Enabled = !paused;
    }

    private void CollectParticlesAndAnimations()
    {
        SceneObject.GetAll(_effectInstances, includeChildren: true, includeInactive: true);
        SceneObject.GetAll(_animationPlayers, includeChildren: true, includeInactive: true);
    }
}

/// <summary>Plays the particles and animations of an effect from the beginning, and stretches each of them to a given duration.</summary>
public sealed class EffectProgressPlayCtrl : Component
{
    private readonly List<EffectInstance> _effectInstanceBuffer = [];
    private readonly List<AnimationPlayer> _animationPlayerBuffer = [];
    private int _duration;

    public void SetPlayDuration(int ms) => _duration = ms;

    public void Play()
    {
        SceneObject.GetAll(_effectInstanceBuffer, includeChildren: true);
        foreach (var particles in _effectInstanceBuffer)
        {
            if (_duration > 0)
                particles.Speed = (float)particles.LengthMs / _duration;
            particles.Restart();
        }
        SceneObject.GetAll(_animationPlayerBuffer, includeChildren: true, includeInactive: false);
        foreach (var clip in _animationPlayerBuffer)
        {
            if (_duration > 0)
                clip.Speed = clip.Length * 1000 / _duration;
            clip.Play();
        }
    }
}

/// <summary>Makes an object follow another object at an offset.</summary>
public sealed class FollowMove : Component
{
    public SceneObject? FollowTarget;
    public Vec3 Offset;
    public bool IsFollow = true;

    protected override void OnLateUpdate()
    {
        if (IsFollow && FollowTarget.Exists())
            SceneObject.WorldPosition = FollowTarget!.WorldPosition + Offset;
    }
}

/// <summary>Finds the attachment points of a model for effects and HUD elements.</summary>
public sealed class EffectDot : Component
{
    /// <summary>
    /// Returns the attachment point with the given name, or null if it does not exist. Returns the model itself if the name is empty or "orign".
    /// </summary>
    public static SceneObject? GetDotTrans(SceneObject? model, string? dot)
    {
        if (!model.Exists())
            return null;
        if (string.IsNullOrEmpty(dot) || dot.Equals("orign", StringComparison.OrdinalIgnoreCase))
            return model;
        if (model!.Get<ModelInstance>() is { } view)
            return view.GetAttachmentPoint(dot);
        GameLog.LogError($"EffectDot is not add to obj: {model.Name} {dot}");
        return model;
    }
}

/// <summary>Stores whether an effect was created by a skill. The flag is set, but never read.</summary>
public sealed class SkillEffectFlag : Component
{
    public bool isGenFromSkill;
}
