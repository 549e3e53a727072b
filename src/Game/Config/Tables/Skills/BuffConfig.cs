namespace Frameward.Game.Config.Tables.Skills;

public partial class BuffConfig
{
    public partial class AffectEffect
    {
    }
    public partial class AttrProperty
    {
    }
    public partial class AttrPropertyPvp
    {
    }
    public partial class BornEffect
    {
    }
    public partial class CasterRelation
    {
    }
    public partial class EnableRelation
    {
    }
    public partial class EndEffect
    {
    }
    public partial class HeartEffect
    {
    }
    public partial class LoopEffect
    {
    }
    public partial class PropTrans
    {
    }
    public partial class PropTransPvp
    {
    }
    public partial class Size
    {
    }
    public partial class ViewBuff
    {
    }
}

public partial class BuffsConfig : ConfigContainer
{
}
