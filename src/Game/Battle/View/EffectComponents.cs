namespace Frameward.Game.Battle.View;

/// <summary>Runs all particles and clips of an effect at one speed.</summary>
public sealed class EffectPlayer : Component
{
    private readonly List<EffectInstance> _particles = [];
    private readonly List<AnimationPlayer> _clips = [];

    public void SetSpeed(float speed)
    {
        CollectPlayers();
        foreach (var particles in _particles)
            particles.Speed = speed;
        foreach (var clip in _clips)
            clip.Speed = speed;
    }

    public void Pause() => SetPaused(true);
    public void Play() => SetPaused(false);

    internal bool IsHitWarning()
    {
        CollectPlayers();
        return _particles.Exists(static particles => particles.IsHitWarning);
    }

    private void SetPaused(bool paused)
    {
        CollectPlayers();
        foreach (var particles in _particles)
            particles.Paused = paused;
        foreach (var clip in _clips)
            clip.Enabled = !paused;
    }

    private void CollectPlayers()
    {
        Object.GetAll(_particles, includeChildren: true, includeInactive: true);
        Object.GetAll(_clips, includeChildren: true, includeInactive: true);
    }
}

/// <summary>Plays the clip of an effect once, stretched to a given time.</summary>
public sealed class EffectProgressPlayCtrl : Component
{
    private readonly List<AnimationPlayer> _clips = [];
    private int _duration;

    public void SetPlayDuration(int ms) => _duration = ms;

    public void Play()
    {
        Object.GetAll(_clips, includeChildren: true, includeInactive: false);
        foreach (var clip in _clips)
        {
            if (_duration > 0)
                clip.Speed = clip.Length * 1000 / _duration;
            clip.Play();
        }
    }
}

/// <summary>Keeps an object where another one is, or beside it.</summary>
public sealed class FollowMove : Component
{
    public SceneObject? FollowTarget;
    public Vec3 Offset;
    public bool IsFollow = true;

    protected override void OnLateUpdate()
    {
        if (IsFollow && FollowTarget.Exists())
            Object.WorldPosition = FollowTarget!.WorldPosition + Offset;
    }
}

/// <summary>Marks a model whose points effects and displays can hang at.</summary>
public sealed class EffectDot : Component
{
    /// <summary>A point of a model, or the model itself for no name or "orign"; null without the model or the point.</summary>
    public static SceneObject? GetDotTrans(SceneObject? model, string? dot)
    {
        if (!model.Exists())
            return null;
        if (string.IsNullOrEmpty(dot) || dot.Equals("orign", StringComparison.OrdinalIgnoreCase))
            return model;
        if (model!.Get<ModelInstance>() is { } view)
            return view.GetBindPoint(dot);
        GameLog.LogError($"EffectDot is not add to obj: {model.Name} {dot}");
        return model;
    }
}

/// <summary>Where an effect comes from.</summary>
public sealed class EffectInfo : Component
{
    public bool isGenFromSkill;
}
