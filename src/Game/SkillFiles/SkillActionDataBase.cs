using System.ComponentModel.DataAnnotations;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles;

/// <summary>A skill action file: a timeline of elements, and how its caster moves meanwhile. Frames count from 0, times are in ms.</summary>
public sealed class SkillActionDataBase
{
    public string? name = "";
    public string? desc; // for editors, as isLockLogicFrame, actorScale and the defaults
    [Range(1, 1000)] public int fps = 30;
    public bool isLoop;
    public bool isLockLogicFrame = true;
    public int logicTotalFrame; // from here on the skill is over for the battle
    [Range(int.MinValue, 100_000)] public int totalFrame; // a timeline has a slot for each
    public string? defaultActorRes;
    public float actorScale = 1;
    public string? defaultAnimFolder = "NONE";
    public bool isChangeDirection; // the caster turns round once it rests, directionChangeTime later
    public bool isEnterDirecton = true; // the caster is turned to its facing at the start
    public bool isEnterAir; // the action takes place in the air; only then the fields up to airLowAniName count
    public bool isAirChangeDirection;
    public bool isAirMove;
    public int airForceX;
    public int airForceY;
    public bool isCustomAirSpeed; // not used
    public int customAirSpeed;
    public bool isCustomAirUpAni; // these four choose between the clips below and the usual ones
    public bool isCustomAirDownAni;
    public bool isCustomAirTopAni;
    public bool isCustomAirLowAni;
    public string? airUpAniName;
    public string? airDownAniName;
    public string? airTopAniName;
    public string? airLowAniName;
    [Factor] public float speed; // 0 = 1
    [Milliseconds] public int directionChangeTime;
    [RefersTo(typeof(BuffConfig))] public int startBuffId; // the caster gets it at the start; 0 = none
    [Milliseconds] public int startBuffTime;
    public bool isClearTag; // the caster forgets its noted positions and units
    public List<LayerChangeData> layerChangeDatas = [];
    public List<SkillActionPreviewWeaponItem> defaultWeapons = [];
    public List<ISkillActionElement?> elementList = []; // null = an element that this version does not know
    public bool isSetAnimatorCullingAlways; // the caster is animated out of sight, too
}

/// <summary>A weapon in the hand of an editor's preview.</summary>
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
