namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shows or hides the caster until the element ends.</summary>
public sealed class SkillActionShowHideItem() : ISkillActionElement(SkillActionElementType.ShowHide, "ShowHide", canMultiLayer: false)
{
    public bool isShow;
}
