using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Plays an animation clip on the caster. Also runs in headless battles, because action states check which clip was played last.</summary>
public sealed class SkillActionAni : SkillAction<SkillActionAniData>
{
    private const string SkillAnimationStateName = "action_skill";

    private bool m_IsPlayAnim;

    private string? _cachedJobFolder; // the job folder that _cachedClipPath was determined for
    private string? _cachedClipPath; // the cached result of GetClipPath

    public override void DoAction(int frameIndex)
    {
        if (m_IsPlayAnim && m_Data.speedModify.TryGetValue(frameIndex, out float speed))
            SetSpeed(speed);
    }

    public override void EndAction(int frameIndex)
    {
        if (m_IsPlayAnim && m_Data.speedModify.Count > 0)
            SetSpeed(1);
    }

    public override void BreakAction(int frameIndex) => EndAction(frameIndex);

    /// <summary>Plays the clip when the timeline switches to a layer that contains this element. Only applies if isLoop is set.</summary>
    public override void OnEnabled(int frameIndex)
    {
        if (m_Data.isLoop)
            Show(frameIndex);
    }

    public override void OnDisabled(int frameIndex) => m_IsPlayAnim = false;
    /// <summary>Called when the element ends or is interrupted. Stops adjusting the animation's playback speed.</summary>
    public override void ResetState() => m_IsPlayAnim = false;

    protected override void Show(int frameIndex)
    {
        m_IsPlayAnim = true;
        float speed = m_Data.speedModify.GetValueOrDefault(frameIndex, m_Data.aniSpeed);
        m_Actor.AniController?.PlayAnim(SkillAnimationStateName, GetClipPath(), m_PlaySpeed * speed);
    }

    private void SetSpeed(float speed)
    {
        if (!m_Actor.BuffController.HasActiveBuffWithTraits(BuffTraits.FreezesAnimation))
            m_Actor.AniController?.Speed = speed * m_PlaySpeed;
    }

    /// <summary>Returns the clip for the caster's job if there is one, otherwise the default clip.</summary>
    private string GetClipPath()
    {
        string? folder = (m_Actor as BattleHero)?.GetJobAniClipPath();
        if (string.IsNullOrEmpty(folder))
            return m_Data.DefaultClipPath;
        if (_cachedClipPath == null || folder != _cachedJobFolder)
        {
            string jobClipPath = $"{m_Data.aniClipPath}{folder}/{m_Data.aniClipName}";
            _cachedClipPath = ResourcesManager.Instance.LoadAnimClip(jobClipPath) == null ? m_Data.DefaultClipPath : jobClipPath;
            _cachedJobFolder = folder;
        }
        return _cachedClipPath;
    }
}

public sealed class SkillActionAniData(SkillActionAnimationItem item) : ISkillActionData
{
    public readonly string? aniClipPath = item.clipPath;
    public readonly string? aniClipName = item.res;
    /// <summary>
    /// Whether to start the clip when the timeline switches to a layer that contains this element. Despite the name, this setting does not loop the clip.
    /// </summary>
    public readonly bool isLoop = item.isLoop;
    public readonly float aniSpeed = item.speed;
    public readonly Dictionary<int, float> speedModify = item.speedModify;

    /// <summary>The default clip, used if there is no job-specific clip for the caster.</summary>
    public readonly string DefaultClipPath = $"{item.clipPath}/{item.res}";

    internal override void CollectPreloads(in PreloadCollector list)
    {
        // If no folder is configured, the clip is loaded from the folder of the caster's job.
        string? folder = string.IsNullOrEmpty(aniClipPath) ? (list.Actor as BattleHero)?.GetJobAniClipPath() : aniClipPath;
        if (!string.IsNullOrEmpty(folder) && !"none".Equals(aniClipName, StringComparison.OrdinalIgnoreCase))
            list.Add(PRELOAD_RES_TYPE.Ani, aniClipName, $"Animation/{folder}/");
    }
}
