using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.States;

/// <summary>Plays the animation clips of a unit and reports when they end.</summary>
/// <remarks>Clips advance in logic steps, so they end in the same step on every machine, even in headless mode.</remarks>
public sealed class AnimationControl(BattleUnit owner) : UnitControl(owner)
{
    private const string AlternateStateName = "action_common";
    private const float DefaultClipLengthSeconds = 1;

    private readonly float commonFusion = DataManager.GetContainer<BattleGlobalsConfig>().Global.animBlending;
    private Animator? m_Animator;
    private AnimationStateSetOverride? m_OverrideController;
    private AnimationClipOverrides? m_ClipOverrides;
    private string lastStateAniName = "";
    private AnimationClip? currentClip;
    private bool isPlaying;
    private float _clipTimeSeconds;
    private bool isCommonStateRunning;
    private float _speed = 1;
    private float lastSpeed = 1;
    private bool _isPaused;

    /// <summary>Called when a clip ends, and after every loop of a looping clip.</summary>
    public Action? complete { get; set; }

    /// <summary>Name of the animation state that was played last, or null if none has been played yet.</summary>
    public string? CurStateAniName => lastStateAniName.Length == 0 ? null : lastStateAniName;

    public string LastState => lastStateAniName;

    public float Speed
    {
        get => _speed;
        set
        {
            _speed = value;
            if (m_Animator != null)
                m_Animator["SingSpeed"] = value;
        }
    }

    /// <summary>Connects this control to the animator of the unit's current model, which continues the current clip at the same time.</summary>
    public override void Reset()
    {
        m_Animator = m_Owner.Avatar.m_ModelObj?.Get<Animator>();
        if (m_Animator?.States is not { } states)
            return;
        m_OverrideController = states.CreateOverride();
        m_ClipOverrides = new AnimationClipOverrides(m_OverrideController);
        m_Animator.States = m_OverrideController;
        if (currentClip == null)
            return;
        FadeToClip(lastStateAniName, currentClip, 0);
        m_Animator.StateTime = _clipTimeSeconds;
        m_Animator["SingSpeed"] = _speed;
    }

    // Plays the unit's default clip for the given animation state.
    public void PlayAnim(string aniState, Action? callBack = null) => PlayAnim(aniState, m_Owner.GetBaseAnimClipName(aniState), Speed, callBack);
    public void PlayAnim(string aniState, float speed) => PlayAnim(aniState, m_Owner.GetBaseAnimClipName(aniState), speed);

    // Plays an animation state with the given clip. aniName is the path of the clip in the Animation folder.
    public void PlayAnim(string aniState, string? aniName, Action? action = null) => PlayAnim(aniState, aniName, Speed, action);

    public void PlayAnim(string aniState, string? aniName, float speed, Action? action = null)
    {
        var clip = string.IsNullOrEmpty(aniName) ? null : ResourcesManager.Instance.LoadAnimClip(aniName);
        if (clip == null)
            GameLog.LogWarningFormat("Play state: {0} anim: {1} is not exist.", aniState, aniName);
        Play(aniState, clip, speed, action);
    }

    // Plays an animation state with the given clip.
    public void PlayAnim(string aniState, AnimationClip clip, Action? action = null) => Play(aniState, clip, Speed, action);
    public void PlayAnim(string aniState, AnimationClip clip, float speed, Action? action = null) => Play(aniState, clip, speed, action);

    public void Update(int delta)
    {
        if (!isPlaying)
            return;
        _clipTimeSeconds += _speed * (delta / 1000f);
        float length = currentClip?.Length ?? DefaultClipLengthSeconds;
        if (_clipTimeSeconds < length)
            return;
        var onComplete = complete;
        if (currentClip is { IsLooping: true })
            _clipTimeSeconds -= length;
        else
            complete = null;
        onComplete?.Invoke();
    }

    public void Pause()
    {
        _isPaused = true;
        lastSpeed = _speed;
        Speed = 0;
    }

    public void Resume()
    {
        _isPaused = false;
        Speed = lastSpeed;
    }

    /// <summary>Sets the playback speed. During hitstop, the new speed only applies once the animation resumes.</summary>
    public void SetPlaybackSpeed(float speed)
    {
        if (_isPaused)
            lastSpeed = speed;
        else
            Speed = speed;
    }

    public void SetCullMode(AnimatorCullingMode mode)
    {
        if (m_Animator != null)
            m_Animator.CullingMode = mode;
    }

    /// <summary>Returns the blend time in seconds for a transition to the given animation state.</summary>
    public float GetFusionTime(string newStateName)
    {
        if (newStateName.Contains("action_skill") || newStateName.Contains("action_birth"))
            return 0;
        if (newStateName.Contains("action_beGrab") && m_Owner.IsAboveBirthY())
            return 0;
        if (newStateName.Contains("action_float") && lastStateAniName.Contains("action_float"))
            return 0;
        bool startsWalking = lastStateAniName.Contains("action_idle") && newStateName.Contains("action_walk");
        bool stopsWalking = lastStateAniName.Contains("action_walk") && newStateName.Contains("action_idle");
        return startsWalking || stopsWalking ? 0.1f : commonFusion;
    }

    public override void Dispose()
    {
        m_OverrideController?.Destroy();
        m_Animator = null;
        base.Dispose();
    }

    private void Play(string aniState, AnimationClip? clip, float newSpeed, Action? action)
    {
        if (clip != null)
            FadeToClip(aniState, clip, GetFusionTime(aniState));
        lastStateAniName = aniState;
        currentClip = clip;
        isPlaying = true;
        _clipTimeSeconds = 0;
        complete = action;
        Speed = aniState.Contains("action_death") ? 1 : newSpeed;
    }

    // Cross-fades to a clip. An animator cannot fade from a state to itself, so repeated clips alternate between two animator states.
    private void FadeToClip(string aniState, AnimationClip clip, float seconds)
    {
        if (m_Animator == null || m_ClipOverrides == null)
            return;
        isCommonStateRunning = aniState == lastStateAniName && !isCommonStateRunning;
        string state = isCommonStateRunning ? AlternateStateName : aniState;
        m_ClipOverrides[state] = clip;
        m_OverrideController!.Apply(m_ClipOverrides);
        m_Animator.CrossFade(state, seconds);
    }
}

/// <summary>Clips that replace the placeholder clips in a model's animation states.</summary>
public sealed class AnimationClipOverrides : List<AnimationClipOverride>
{
    public AnimationClipOverrides(AnimationStateSetOverride controller) : base(controller.Count) => controller.GetOverrides(this);

    public AnimationClip? this[string name]
    {
        set
        {
            for (int i = 0; i < Count; i++)
            {
                if (this[i].Original.Name != name)
                    continue;
                this[i] = new AnimationClipOverride(this[i].Original, value);
                return;
            }
        }
    }
}

/// <summary>Caches clip paths, so that logic steps do not allocate memory.</summary>
public static class ClipPaths
{
    private static readonly Dictionary<(string Folder, string Clip), string> _pathsByClip = [];

    /// <summary>Returns the path of a clip in a folder, or an empty string if the name of the clip is empty.</summary>
    public static string GetPath(string folder, string? clip)
    {
        if (string.IsNullOrEmpty(clip))
            return "";
        if (!_pathsByClip.TryGetValue((folder, clip), out string? path))
            _pathsByClip[(folder, clip)] = path = $"{folder}/{clip}";
        return path;
    }
}
