namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Fades UI controls for the player who controls the caster.</summary>
public sealed class SkillActionUIAlphaItem() : ISkillActionElement(SkillActionElementType.UIAlpha, null, canMultiLayer: false)
{
    public float alpha = 1;
    public List<int> listSelectPos = []; // indices of the controls
}
