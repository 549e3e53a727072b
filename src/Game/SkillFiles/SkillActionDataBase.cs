namespace Frameward.Game.SkillFiles;

public partial class SkillActionDataBase
{
}

public partial class SkillActionPreviewWeaponItem
{
}

public enum SkillActionSerializeType
{
    Json = 0,
    MsgPack = 1,
}
