namespace Frameward.Game.Config;

public partial class BattleGlobalConfig
{
    public partial class DemoRoleSkillGroup1
    {
    }
    public partial class DemoRoleSkillGroup2
    {
    }
    public partial class DemoRoleSkillGroup3
    {
    }
    public partial class MainActorFlashColor
    {
    }
    public partial class OtherActorFlashColor
    {
    }
    public partial class ItemShowEffect
    {
    }
    public partial class DropItemRotation
    {
    }
    public partial class DropItemOffset
    {
    }
    public partial class DropItemRotationOffset
    {
    }
    public partial class DropModelscale
    {
    }
    public partial class DropCoinRotation
    {
    }
    public partial class DropCoinOffset
    {
    }
    public partial class DropCoinRotationOffset
    {
    }
    public partial class DropCoinscale
    {
    }
    public partial class ZhsDamageRate
    {
    }
    public partial class PushSet
    {
    }
    public partial class ScuffleScroe
    {
    }
    public partial class ScuffleRandomBuff
    {
    }
    public partial class CommDiscount
    {
    }
    public partial class CommFoundation
    {
    }
    public partial class CommDiscount2
    {
    }
    public partial class ArtifactMarkLevelAttr
    {
    }
    public partial class Skillcdspecial01
    {
    }
    public partial class Itemspecial01
    {
    }
    public partial class GreedIntervalTime1
    {
    }
    public partial class CommFoundation2
    {
    }
    public partial class CommFoundation3
    {
    }
}

public partial class BattleGlobalsConfig : ConfigContainer
{
}
