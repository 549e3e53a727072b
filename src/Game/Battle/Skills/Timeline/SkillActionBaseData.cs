using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>The general settings of a timeline, such as its frame rate and length. Times are in ms.</summary>
public sealed class SkillActionBaseData(SkillActionDataBase file)
{
    public readonly string name = file.name ?? "";
    public readonly int fps = file.fps;
    public readonly int totalFramesNum = file.totalFrame;
    /// <summary>The number of frames until the caster can act again. The remaining frames still play, and their hitboxes still take effect.</summary>
    public readonly int logicTotalFrames = Math.Min(file.logicTotalFrame, file.totalFrame);
    public readonly int frameDeltaMs = FMath.Divide(1000, file.fps);
    /// <summary>Whether the timeline loops. Only the first logicTotalFrames frames are repeated.</summary>
    public readonly bool isLoop = file.isLoop;
    /// <summary>The speed factor of the visual effects in the timeline, not of the timeline itself.</summary>
    public readonly float skillBaseSpeed = file.speed > 0 ? file.speed : 1;
    public readonly LayerSetData[] layerSetDatas = [.. file.layerChangeDatas.Select(rule => new LayerSetData(rule.x, rule.y, rule.z, rule.layerMask))];

    // At the start of the timeline

    /// <summary>Whether the caster turns to face its movement direction when the timeline starts.</summary>
    public readonly bool isEnterDirection = file.isEnterDirecton;
    public readonly int startBuffId = file.startBuffId;
    public readonly int startBuffTime = file.startBuffTime;
    /// <summary>Whether to clear all of the caster's tagged positions and units.</summary>
    public readonly bool isClearTag = file.isClearTag;
    public readonly bool isSetAnimatorCullingAlways = file.isSetAnimatorCullingAlways;

    // After the logic frames

    /// <summary>Whether the caster turns around after the skill.</summary>
    public readonly bool isChangeDirection = file.isChangeDirection;
    /// <summary>How long the caster stands idle after the skill before turning around.</summary>
    public readonly int directionChangeTime = file.directionChangeTime;
    public readonly bool isEnterAir = file.isEnterAir;
    public readonly bool isAirChangeDirection = file.isAirChangeDirection;
    public readonly bool isAirMove = file.isAirMove;
    public readonly int airForceX = file.airForceX;
    public readonly int airForceY = file.airForceY;
    public readonly int customAirSpeed = file.customAirSpeed;
    public readonly bool isCustomAirUpAni = file.isCustomAirUpAni;
    public readonly bool isCustomAirDownAni = file.isCustomAirDownAni;
    public readonly bool isCustomAirTopAni = file.isCustomAirTopAni;
    /// <summary>Whether airLowAniName replaces the default landing animation.</summary>
    public readonly bool isCustomAirLowAni = file.isCustomAirLowAni;
    public readonly string? airUpAniName = file.airUpAniName;
    public readonly string? airDownAniName = file.airDownAniName;
    public readonly string? airTopAniName = file.airTopAniName;
    /// <summary>The animation that plays when the caster lands.</summary>
    public readonly string? airLowAniName = file.airLowAniName;

    /// <summary>The duration of a frame in seconds.</summary>
    public FFactor frameDeltaTime => new(1, fps);
    public int totalTime => totalFramesNum * frameDeltaMs;
    public int logicTotalTime => (int)(logicTotalFrames * 1000L / fps);

    /// <summary>The first frame in which the skill can switch to a follow-up timeline, or -1 if the timeline has no combo window.</summary>
    public int comboStartFrame { get; private set; } = -1;
    /// <summary>The last frame in which the skill can switch to a follow-up timeline, or -1 if there is none.</summary>
    public int comboEndFrame { get; private set; } = -1;
    public bool HasComboWindow => comboEndFrame - comboStartFrame >= 1;

    /// <summary>The first frame in which a hit that interrupts the skill counts as a counter hit.</summary>
    public int breakHurtStart { get; internal set; }
    /// <summary>The last frame in which a hit that interrupts the skill counts as a counter hit.</summary>
    public int breakHurtEnd { get; internal set; } = Math.Min(file.logicTotalFrame, file.totalFrame);

    internal void ExtendComboWindow(int startFrame, int endFrame)
    {
        comboStartFrame = comboStartFrame == -1 ? startFrame : Math.Min(comboStartFrame, startFrame);
        comboEndFrame = comboEndFrame == -1 ? endFrame : Math.Max(comboEndFrame, endFrame);
    }
}

/// <summary>
/// The timeline layers to activate when the timeline starts, if the closest enemy in front of the caster is in range. x and z are maximum distances from the
/// caster, but y is the enemy's maximum y coordinate. All three are in ten-thousandths of a world unit.
/// </summary>
public readonly record struct LayerSetData(int x, int y, int z, int layerMask);
