namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Fades controls on the player's screen.</summary>
public sealed class SkillActionUIAlphaItem() : ISkillActionElement(SkillActionElementType.UIAlpha, null, canMultiLayer: false)
{
    public float alpha = 1;
    public List<int> listSelectPos = []; // indices of the controls
}
