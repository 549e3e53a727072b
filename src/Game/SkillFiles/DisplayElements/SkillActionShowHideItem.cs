namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Either shows the caster, or hides the caster for the duration of the element.</summary>
public sealed class SkillActionShowHideItem() : ISkillActionElement(SkillActionElementType.ShowHide, "ShowHide", canMultiLayer: false)
{
    public bool isShow;
}
