/*
 * Builds a unit's figure from a config and keeps its weapons and visibility in step with it. The
 * Create overloads differ only in how they load a template; Take then replaces the old figure with
 * an instance under the avatar's root. Weapons hang from bind points inside that figure, so
 * RefreshWeapon has to run after Create, and again after each later Create.
 */
namespace Frameward.Presentation;

/// <summary>Makes what stands for units on the screen.</summary>
public sealed class UnitViews : IUnitViews
{
    public IUnitModel CreateModel(UnitAvatar avatar) => new UnitModel(avatar);
}

/// <summary>The figure of a unit, below the root that the simulation moves.</summary>
public sealed class UnitModel(UnitAvatar avatar) : IUnitModel
{
    /// <summary>
    /// Second condition for visibility beside avatar.IsShow. It outlives a model change, so a
    /// figure hidden by HideModel stays hidden when it is replaced.
    /// </summary>
    private bool _isModelShown = true;

    public SceneObject? ModelObj { get; private set; }
    public SceneObject? MainWeapon { get; private set; }
    public SceneObject? SubWeapon { get; private set; }

    public void Create(PlayerData data) => Take(Load(data.jobConfig?.modelResId, ResourcesManager.Instance.LoadActor));

    public void Create(PetConfig? config, string? res, BattlePetInfo? info) => Take(Load(res, LoadMonster));

    public void Create(SummonConfig config) => Take(Load(config.resId, ResourcesManager.Instance.LoadSummon));

    public void Create(MonsterConfig config) => Take(Load(config.resId, name => ResourcesManager.Instance.LoadMonster(name, config.modelsData)));

    public void Create(DestructConfig config)
    {
        Take(Load(config.resId, ResourcesManager.Instance.LoadNPC));
        // Take has already cleared the old model, so null here means that the new one did not
        // load. An empty name counts as a destructible without a model and is not logged.
        if (ModelObj == null && !string.IsNullOrEmpty(config.resId))
            GameLog.LogErrorFormat("Destructible model res is not exist. model:{0}", config.resId);
    }

    public void ResetMonsterAvatar(MonsterConfig config) => Create(config);

    /// <summary>
    /// Show and Hide both just reread avatar.IsShow, so the avatar must hold its new value before
    /// either is called.
    /// </summary>
    public void Show() => ShowOrHide();
    public void Hide() => ShowOrHide();

    public void ShowModel()
    {
        _isModelShown = true;
        ShowOrHide();
    }

    public void HideModel()
    {
        _isModelShown = false;
        ShowOrHide();
    }

    public void RefreshWeapon(int equipId, int weaponLocate, int strengLv, int growthLv)
    {
        const int both = 2;
        MainWeapon?.Destroy();
        SubWeapon?.Destroy();
        // Id 0 means no weapon: config stays null, both names are null and both hands end up
        // empty.
        var config = equipId == 0 ? null : DataManager.GetContainer<EquipsConfig>().GetData(equipId);
        MainWeapon = Hold(config?.modelResId, "Bind_RWeapon");
        // The left hand is filled only for weaponLocate 2; with 1, the name is null and Hold
        // returns null.
        SubWeapon = Hold(weaponLocate == both ? config?.subModelResId : null, "Bind_LWeapon");
    }

    public void Dispose()
    {
        ModelObj?.Destroy();
        ModelObj = MainWeapon = SubWeapon = null;
    }

    // A model that does not load leaves the root empty, and the unit works on.
    private static Template? Load(string? name, Func<string, Template?> load) => string.IsNullOrEmpty(name) ? null : load(name);

    private static Template? LoadMonster(string name) => ResourcesManager.Instance.LoadMonster(name, 0);

    private void Take(Template? template)
    {
        // Runs before the null check, so a failed load also removes the previous figure and its
        // weapons.
        Dispose();
        if (template == null)
            return;
        ModelObj = template.Make(avatar.m_RootTransform);
        ModelObj.ResetPlace();
        ModelObj.SetLayer(Layers.Number("Model"), true);
        ShowOrHide();
    }

    private SceneObject? Hold(string? weapon, string hand)
    {
        if (ModelObj?.Find(hand) is not { } bind || Load(weapon, ResourcesManager.Instance.LoadWeapon) is not { } template)
            return null;
        var held = template.Make(bind);
        // Copies the layer from the figure, because the weapon is made after Take has set the
        // layer on the figure's children.
        held.SetLayer(ModelObj.Layer, true);
        return held;
    }

    private void ShowOrHide()
    {
        if (ModelObj != null)
            ModelObj.Active = avatar.IsShow && _isModelShown;
    }
}
