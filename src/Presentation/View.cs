namespace Frameward.Presentation;

public abstract partial class View
{
}

public enum ViewLayer
{
    Default = 0,
    OverLay = 1,
}
