namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shows the caster, or hides it until the element ends.</summary>
public sealed class SkillActionShowHideItem() : ISkillActionElement(SkillActionElementType.ShowHide, "ShowHide", canMultiLayer: false)
{
    public bool isShow;
}
