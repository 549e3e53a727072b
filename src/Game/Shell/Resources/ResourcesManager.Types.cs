/*
 * Turns short asset names into typed loads by adding the folder for each kind of asset. Most
 * functions go through LoadAsset, which searches the shared cache, the bundles and the built-in
 * resources and returns null with a warning if nothing is found. Functions that take a full path
 * split it first, and clips and sounds pass through a second cache in LoadCached. The asynchronous
 * functions take a different route: they ask the built-in resources directly and report through a
 * callback.
 */
namespace Frameward.Game.Shell.Resources;

// Functions for loading specific types of assets, such as item icons or sounds. Most of them take only the asset name, because each type has a fixed folder.
public partial class ResourcesManager
{
    // Caches for the animation clips and sounds that battles load often. A lookup by name avoids building the full path.
    private readonly Dictionary<string, AnimationClip> _animClips = [];
    /// <summary>
    /// UnloadAllAssets empties both caches together with m_ResourcesDic, so another cache of this
    /// kind must be emptied there as well.
    /// </summary>
    private readonly Dictionary<string, Sound> _audioClips = [];

    public Prefab? LoadUI(string name) => LoadAsset<Prefab>(name, ResourceDefine.UI_VIEW);
    public Prefab? LoadUIComponent(string name) => LoadAsset<Prefab>(name, ResourceDefine.UI_VIEW_COMPONENT);
    public Prefab? LoadUIModel(string name) => LoadAsset<Prefab>(name, ResourceDefine.UI_UIMODEL);
    public SpriteSet? LoadUIFont(string name) => LoadAsset<SpriteSet>(name, ResourceDefine.UI_FONT_SPRITEASSET);
    /// <summary>
    /// The wrapper is created anew on each call, even if the sprite set itself comes from the
    /// cache.
    /// </summary>
    public UIAtlasSettings? LoadAtlas(string atlasName) =>
        LoadAsset<SpriteSet>(atlasName, ResourceDefine.DYNAMIC_ATLAS) is { } sheet ? new UIAtlasSettings(sheet) : null;

    /// <summary>
    /// The path is split at its last slash, so "UI/Sprite/ItemIcon/1001" loads "1001" from
    /// "UI/Sprite/ItemIcon". A null or empty path returns null without a warning.
    /// </summary>
    public Sprite? LoadSpriteFullPath(string? loadPath) => LoadByPath<Sprite>(loadPath);
    public Sprite? LoadSkillIcon(string name) => LoadAsset<Sprite>(name, ResourceDefine.UI_SKILL_ICON);
    public Sprite? LoadItemIcon(string name) => LoadAsset<Sprite>(name, ResourceDefine.UI_ITEM_ICON);
    public Sprite? LoadRoleIcon(string name) => LoadAsset<Sprite>(name, ResourceDefine.UI_ROLE_ICON);
    public Sprite? LoadSkillNameIcon(string name) => LoadAsset<Sprite>(name, ResourceDefine.UI_SKILLNAME_ICON);
    /// <summary>
    /// These icons are sprites inside an atlas, not files of their own. LoadAtlasIcon loads the
    /// atlas and then asks it for the sprite, and returns null if the atlas is missing.
    /// </summary>
    public Sprite? LoadMonsterIcon(string name) => LoadAtlasIcon(ResourceDefine.ATLAS_MONSTER_ICON, name);
    public Sprite? LoadBubbletIcon(string name) => LoadAtlasIcon(ResourceDefine.ATLAS_BUBBLET_ICON, name);

    /// <summary>
    /// The path is relative to the animation folder and may contain subfolders: "Hero/Run" loads
    /// "Animation/Hero/Run". LoadAnimClipFullPath expects the whole path instead and does not use
    /// _animClips.
    /// </summary>
    public AnimationClip? LoadAnimClip(string loadPath) => LoadCached(_animClips, loadPath, ResourceDefine.ANI);
    public AnimationClip? LoadAnimClipFullPath(string? loadPath) => LoadByPath<AnimationClip>(loadPath);
    public AnimationClip? LoadSkillImgAnimation(string clipName) => LoadAsset<AnimationClip>(clipName, ResourceDefine.ANI_SKILLIMG);
    public AnimationClip? LoadBattleCameraAnimation(string clipName) => LoadAsset<AnimationClip>(clipName, ResourceDefine.ANI_CAMERA);

    public Sound? LoadAudioClip(string name) => LoadCached(_audioClips, name, ResourceDefine.AUDIO);
    public Mixer? LoadAuiMixer(string name) => LoadAsset<Mixer>(name, ResourceDefine.AUDIO);

    /// <summary>
    /// GameObjectPool loads its prefab through this function, so a pool's path must include the
    /// folder.
    /// </summary>
    public Prefab? LoadGameObject(string? loadPath) => LoadByPath<Prefab>(loadPath);
    public Prefab? LoadActor(string name) => LoadAsset<Prefab>(name, ResourceDefine.MODEL_ACTOR);

    /// <param name="name">The name of the model.</param>
    /// <param name="loadType">The folder that contains the model: 1 for actors, 2 for NPCs, any other value for monsters.</param>
    public Prefab? LoadMonster(string name, int loadType) => LoadAsset<Prefab>(name, loadType switch
    {
        1 => ResourceDefine.MODEL_ACTOR,
        2 => ResourceDefine.MODEL_NPC,
        _ => ResourceDefine.MODEL_MONSTER,
    });

    public Prefab? LoadSummon(string name) => LoadAsset<Prefab>(name, ResourceDefine.MODEL_SUMMON);
    public Prefab? LoadNPC(string name) => LoadAsset<Prefab>(name, ResourceDefine.MODEL_NPC);
    public Prefab? LoadWeapon(string name) => LoadAsset<Prefab>(name, ResourceDefine.MODEL_Weapon);
    public Prefab? LoadDropObj(string name) => LoadAsset<Prefab>(name, ResourceDefine.BATTLE_DROP);
    /// <summary>
    /// Builds the same path as LoadDropObj, so both return the same prefab for a given name.
    /// </summary>
    public Prefab? LoadDropModel(string name) => LoadAsset<Prefab>(name, ResourceDefine.BATTLE_DROP);
    public Texture? LoadDropTexture(string name) => LoadAsset<Texture>(name, ResourceDefine.BATTLE_DROP);
    public Prefab? LoadEffectPrefab(string name) => LoadAsset<Prefab>(name, ResourceDefine.EFFECT);

    /// <summary>
    /// Shaders are loaded as text, unlike the effect profiles and textures below, which have their
    /// own asset types.
    /// </summary>
    public TextAsset? LoadShader(string name) => LoadAsset<TextAsset>(name, ResourceDefine.SHADER);
    public ShaderEffectProfile? LoadShaderEffect(string name) => LoadAsset<ShaderEffectProfile>(name, ResourceDefine.SHADER_EFFECT_PROFILE);
    public Texture? LoadShaderTexture(string name) => LoadAsset<Texture>(name, ResourceDefine.SHADER_TEXTURE);
    public PostProcessingProfile? LoadProfile(string name) => LoadAsset<PostProcessingProfile>(name, ResourceDefine.SCENE_POST_PROFILE);
    /// <summary>
    /// The only loader here with a fixed asset name. It looks in the scene folder itself, not in
    /// the profile folder that LoadProfile uses.
    /// </summary>
    public PostProcessingProfile? LoadProcessRes() => LoadAsset<PostProcessingProfile>("PostProcessResources", ResourceDefine.SCENE);

    public string? LoadConfig(string name) => LoadConfig(name, ResourceDefine.CONFIG_ROOT, false);
    /// <summary>
    /// If isRemoveAsset is true, the asset is removed from m_ResourcesDic and unloaded after
    /// loading, so the next call has to load it again. The other configuration loaders pass false
    /// and keep it.
    /// </summary>
    public string? LoadJsonConfig(string name, bool isRemoveAsset) => LoadConfig(name, ResourceDefine.CONFIG_JSON, isRemoveAsset);
    public string? LoadLevelRoomConfig(string name) => LoadConfig(name, ResourceDefine.CONFIG_ROOM, false);
    public string? LoadLevelSceneConfig(string name) => LoadConfig(name, ResourceDefine.CONFIG_SCENE, false);
    public string? LoadSkillActionConfig(string name) => LoadConfig(name, ResourceDefine.CONFIG_SKILL_JSON, false);
    public string? LoadModelBlockConfig(string name) => LoadConfig(name, ResourceDefine.CONFIG_MODELBLOCK, false);
    public byte[]? LoadSkillActionBytes(string name) => LoadBytes(name, ResourceDefine.CONFIG_SKILL_BYTES, false);

    /// <summary>
    /// LoadAsyncAsset takes one complete path, so the folder is joined here. It does not consult
    /// m_ResourcesDic, the bundles or the resource server, so an asset that LoadUI finds in a
    /// bundle may be null here.
    /// </summary>
    public void LoadAsyncUI(string name, Action<Prefab?>? complete) => LoadAsyncAsset($"{ResourceDefine.UI_VIEW}/{name}", complete);
    public void LoadAsyncSkillIcon(string name, Action<Sprite?>? complete) => LoadAsyncAsset($"{ResourceDefine.UI_SKILL_ICON}/{name}", complete);
    public void LoadAsyncItemIcon(string name, Action<Sprite?>? complete) => LoadAsyncAsset($"{ResourceDefine.UI_ITEM_ICON}/{name}", complete);

    /// <summary>Loads a text file. The callback receives an empty string if the file does not exist.</summary>
    public void LoadAsyncConfig(string name, Action<string>? complete) => LoadAsyncAsset<TextAsset>(name, text => complete?.Invoke(text?.Text ?? ""));

    /// <summary>
    /// The key is the name without its folder, which is enough because each cache serves a single
    /// folder.
    /// </summary>
    private T? LoadCached<T>(Dictionary<string, T> cache, string name, string folder) where T : Asset
    {
        // An asset can be unloaded while it is still in the cache. Such an entry counts as missing
        // and is overwritten once the asset has been loaded again.
        if (cache.TryGetValue(name, out T? asset) && asset.IsLoaded)
            return asset;
        asset = LoadByPath<T>($"{folder}/{name}");
        // Failures are not stored, so a later call searches again.
        if (asset != null)
            cache[name] = asset;
        return asset;
    }
}
