namespace Frameward.Game.SkillFiles;

/// <summary>Places on a model to which things are tied. Their names are those of the model.</summary>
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
