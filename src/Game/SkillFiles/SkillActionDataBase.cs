using System.ComponentModel.DataAnnotations;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles;

/// <summary>The timeline of a skill, as stored in a skill action file. Frame numbers start at 0, and times are in ms.</summary>
public sealed class SkillActionDataBase
{
    public string? name = "";
    public string? desc; // only for editors, like isLockLogicFrame, actorScale and the default fields
    [Range(1, 1000)] public int fps = 30;
    public bool isLoop;
    public bool isLockLogicFrame = true;
    public int logicTotalFrame; // frame at which the skill ends in the battle logic
    [Range(int.MinValue, 100_000)] public int totalFrame; // limited, because a timeline allocates an entry for each frame
    public string? defaultActorRes;
    public float actorScale = 1;
    public string? defaultAnimFolder = "NONE";
    public bool isChangeDirection; // turns the caster around after it has been idle for directionChangeTime
    public bool isEnterDirecton = true; // turns the caster to its facing direction at the start
    public bool isEnterAir; // the action takes place in the air; required for the fields up to airLowAniName
    public bool isAirChangeDirection;
    public bool isAirMove;
    public int airForceX;
    public int airForceY;
    public bool isCustomAirSpeed; // not used
    public int customAirSpeed;
    public bool isCustomAirUpAni; // these four fields replace the default clips with the clips below
    public bool isCustomAirDownAni;
    public bool isCustomAirTopAni;
    public bool isCustomAirLowAni;
    public string? airUpAniName;
    public string? airDownAniName;
    public string? airTopAniName;
    public string? airLowAniName;
    [Factor] public float speed; // 0 = default speed
    [Milliseconds] public int directionChangeTime;
    [RefersTo(typeof(BuffConfig))] public int startBuffId; // buff that the caster receives at the start; 0 = none
    [Milliseconds] public int startBuffTime;
    public bool isClearTag; // clears the stored positions and units of the caster
    public List<LayerChangeData> layerChangeDatas = [];
    public List<SkillActionPreviewWeaponItem> defaultWeapons = [];
    public List<ISkillActionElement?> elementList = []; // null = an element that this version does not support
    public bool isSetAnimatorCullingAlways; // animates the caster even while it is off-screen
}

/// <summary>A preview weapon for external editors. The game and the battle editor ignore it.</summary>
public sealed class SkillActionPreviewWeaponItem
{
    public string? res;
    public AttachPoint bind;
}

public enum SkillActionSerializeType
{
    Json = 0,
    MsgPack = 1,
}
