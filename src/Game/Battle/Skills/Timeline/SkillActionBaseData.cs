using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>The header of a timeline: its pace, its ends and windows, and what becomes of the caster afterwards. Times in ms.</summary>
public sealed class SkillActionBaseData(SkillActionDataBase file)
{
    public readonly string name = file.name ?? "";
    public readonly int fps = file.fps;
    public readonly int totalFramesNum = file.totalFrame;
    /// <summary>From this frame on the skill is over for the battle.</summary>
    public readonly int logicTotalFrames = Math.Min(file.logicTotalFrame, file.totalFrame);
    public readonly int frameDeltaMs = FMath.Divide(1000, file.fps);
    public readonly bool isLoop = file.isLoop;
    public readonly float skillBaseSpeed = file.speed > 0 ? file.speed : 1;
    public readonly LayerSetData[] layerSetDatas = [.. file.layerChangeDatas.Select(rule => new LayerSetData(rule.x, rule.y, rule.z, rule.layerMask))];

    // At the start
    public readonly bool isEnterDirection = file.isEnterDirecton;
    public readonly int startBuffId = file.startBuffId;
    public readonly int startBuffTime = file.startBuffTime;
    public readonly bool isClearTag = file.isClearTag;
    public readonly bool isSetAnimatorCullingAlways = file.isSetAnimatorCullingAlways;

    // After the logic part
    public readonly bool isChangeDirection = file.isChangeDirection;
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
    public readonly bool isCustomAirLowAni = file.isCustomAirLowAni;
    public readonly string? airUpAniName = file.airUpAniName;
    public readonly string? airDownAniName = file.airDownAniName;
    public readonly string? airTopAniName = file.airTopAniName;
    public readonly string? airLowAniName = file.airLowAniName;

    /// <summary>Seconds of a frame.</summary>
    public FFactor frameDeltaTime => new(1, fps);
    public int totalTime => totalFramesNum * frameDeltaMs;
    public int logicTotalTime => (int)(logicTotalFrames * 1000L / fps);

    /// <summary>The frames that the combo elements span together; -1 without any.</summary>
    public int comboStartFrame { get; private set; } = -1;
    public int comboEndFrame { get; private set; } = -1;
    public bool HasComboWindow => comboEndFrame - comboStartFrame >= 1;

    /// <summary>The frames in which a hit that breaks the skill counts as a break hit.</summary>
    public int breakHurtStart { get; internal set; }
    public int breakHurtEnd { get; internal set; } = Math.Min(file.logicTotalFrame, file.totalFrame);

    internal void ExtendComboWindow(int startFrame, int endFrame)
    {
        comboStartFrame = comboStartFrame == -1 ? startFrame : Math.Min(comboStartFrame, startFrame);
        comboEndFrame = comboEndFrame == -1 ? endFrame : Math.Max(comboEndFrame, endFrame);
    }
}

/// <summary>The layers to play when the nearest enemy ahead is within x and z, and no higher than y.</summary>
public readonly record struct LayerSetData(int x, int y, int z, int layerMask);
