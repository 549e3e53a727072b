namespace Frameward.Game.SkillFiles;

/// <summary>The attachment points of a model. The names match the attachment points (`binds`) in the model file.</summary>
public enum AttachPoint
{
    Orign = 0,
    Bind_LWeapon = 1,
    Bind_RWeapon = 2,
    Bind_Back = 3,
    Bind_Head = 4,
    Bind_Chest = 5,
    Bind_LFloatWeapon = 6,
    Bind_RFloatWeapon = 7,
}
