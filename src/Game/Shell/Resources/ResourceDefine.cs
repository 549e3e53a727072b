/*
 * Holds the folder and atlas names that the loading functions combine with an asset name. Folders
 * have no trailing slash, because the slash is added when the path is joined: "UI/View" and
 * "Login" become "UI/View/Login". When bundles are used, the joined path is the key into the asset
 * table, so a changed value finds no row unless the table changes with it.
 */
namespace Frameward.Game.Shell.Resources;

/// <summary>The names of the resource folders and the sprite atlases.</summary>
public static class ResourceDefine
{
    public const string UI_VIEW = "UI/View";
    public const string UI_VIEW_COMPONENT = "UI/View/ViewComponent";
    public const string UI_SKILL_ICON = "UI/Sprite/SkillIcon";
    public const string UI_ITEM_ICON = "UI/Sprite/ItemIcon";
    public const string UI_ROLE_ICON = "UI/Sprite/RoleIcon";
    public const string UI_SKILLNAME_ICON = "UI/Sprite/SkillNameIcon";
    public const string DYNAMIC_ATLAS = "UI/Atlas";
    public const string UI_FONT_SPRITEASSET = "UI/Font";
    public const string UI_UIMODEL = "UI/UIModel";
    /// <summary>
    /// GameObjectPools and LoadEffectPrefab both build on this folder, so they reach the same
    /// prefab for the same name.
    /// </summary>
    public const string EFFECT = "Effect";
    public const string ANI = "Animation";
    public const string ANI_SKILLIMG = "Animation/UI/SkillImgAnimation";
    public const string ANI_CAMERA = "Animation/Camera";
    public const string AUDIO = "Audio";
    public const string MODEL_ACTOR = "Models/Actor";
    public const string MODEL_MONSTER = "Models/Monster";
    public const string MODEL_SUMMON = "Models/Summon";
    public const string MODEL_NPC = "Models/NPC";
    public const string MODEL_Weapon = "Models/Weapon";
    /// <summary>
    /// Shared by drop prefabs and drop textures; the requested asset type tells them apart, not the
    /// folder.
    /// </summary>
    public const string BATTLE_DROP = "Models/Drop";
    public const string SHADER = "Shader";
    public const string SHADER_EFFECT_PROFILE = "ShaderEffect";
    public const string SHADER_TEXTURE = "ShaderTexture";
    public const string SCENE = "Scene";
    public const string SCENE_POST_PROFILE = "Scene/PostProcessProfile";
    public const string CONFIG_ROOT = "Config";
    public const string CONFIG_JSON = "Config/Json";
    public const string CONFIG_ROOM = "Config/LevelRoom";
    public const string CONFIG_SCENE = "Config/LevelScene";
    public const string CONFIG_SKILL_JSON = "Config/SkillAction";
    public const string CONFIG_SKILL_BYTES = "Config/SkillActionBytes";
    public const string CONFIG_MODELBLOCK = "Config/ModelBlock";
    public const string CONFIG_DB = "Config/DB";
    public const string CONFIG_DB_NAME = "ConfigDB";
    /// <summary>
    /// The atlas constants are asset names, not folders. LoadAtlas looks for them in DYNAMIC_ATLAS,
    /// which gives "UI/Atlas/Atlas_MonsterIcon" for this one.
    /// </summary>
    public const string ATLAS_MONSTER_ICON = "Atlas_MonsterIcon";
    public const string ATLAS_BUBBLET_ICON = "Atlas_Bubblet_Icon";
    public const string ATLAS_BATTLE_FLOATING_TEXT = "Atlas_BattleFloat";
    public const string ATLAS_BUFF_ICON = "Atlas_BuffIcon";
    public const string ATLAS_SKILL_ICON = "Atlas_SkillIcon";
}
