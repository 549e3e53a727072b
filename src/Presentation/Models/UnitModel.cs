using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Models;

/// <summary>The figure of a unit with what it wears and holds, below the root that the simulation moves.</summary>
internal sealed class UnitModel(UnitAvatar avatar) : IUnitModel
{
    /// <summary>How the own hero shows through a boss that stands over him.</summary>
    private static readonly Color Unlost = Color.FromRgb(0xFFE6A8, 0.75f);

    /// <summary>The light on a rival who would look like somebody of the player's own side.</summary>
    private static readonly Color TwinLight = new(1.25f, 0.6f, 0.72f);

    private readonly ShaderEffects _shaders = new(avatar);
    private readonly BodyShake _shake = new();
    private readonly Outfit _outfit = new();
    private readonly Weapons _weapons = new();
    private readonly List<ModelInstance> _painted = [];
    private bool _isInBattleDress;
    private float _intensity = 1;
    private (Color Tone, Color Flash, float Fade, Color Through) _paint;
    private PlayerData? _player;
    private MonsterConfig? _look;
    private int _lookShader;
    private (int Id, int Locate, int Strength, int Growth) _weapon;
    private SceneObject? _pitchedVoice;

    public SceneObject? ModelObj { get; private set; }
    public SceneObject? MainWeapon => _weapons.Main;
    public SceneObject? SubWeapon => _weapons.Sub;
    public bool IsShaking => _shake.IsShaking;
    public SceneObject? ShakeTrans => ModelObj;

    private static ResourcesManager Resources => ResourcesManager.Instance;

    public void Create(PlayerData data)
    {
        _player = data;
        Take(Resources.LoadActor(data.modelRes ?? ""));
        Dress();
    }

    public void Create(PetConfig? config, string? res, BattlePetInfo? info)
    {
        Take(Resources.LoadMonster(res ?? "", 0));
        if (ModelObj == null || info == null)
            return;
        foreach (var (bind, effect) in info.effects)
            Outfit.Hang(effect, EffectDot.GetDotTrans(ModelObj, bind) ?? ModelObj);
    }

    public void Create(SummonConfig config) => Take(Resources.LoadSummon(config.resId ?? ""));

    public void Create(MonsterConfig config) => ResetMonsterAvatar(config);

    public void Create(DestructConfig config)
    {
        Take(Resources.LoadNPC(config.resId ?? ""));
        if (ModelObj == null && !string.IsNullOrEmpty(config.resId))
            GameLog.LogErrorFormat("Destructible model res is not exist. model:{0}", config.resId);
    }

    public void ResetMonsterAvatar(MonsterConfig config)
    {
        _look = config;
        Take(Resources.LoadMonster(config.resId ?? "", config.modelsData));
        _lookShader = PlayShaderEffect(config.customShaderEffect, 0, 1);
    }

    public void RestoreShapeShiftModel()
    {
        if (_player != null)
            Create(_player);
        else if (_look != null)
            ResetMonsterAvatar(_look);
        RefreshWeapon(_weapon.Id, _weapon.Locate, _weapon.Strength, _weapon.Growth);
    }

    public void ShowOrHide() => ModelObj?.Active = avatar.IsShow;

    public void SetColorIntensity(float intensity) => _intensity = intensity == 0 ? 1 : intensity;

    public void ChangeBattleFashion()
    {
        _isInBattleDress = true;
        Dress();
        RefreshWeapon(_weapon.Id, _weapon.Locate, _weapon.Strength, _weapon.Growth);
    }

    public void RefreshWeapon(int equipId, int weaponLocate, int strengLv, int growthLv)
    {
        _weapon = (equipId, weaponLocate, strengLv, growthLv);
        _weapons.Drop();
        if (ModelObj != null && equipId != 0 && DataManager.GetContainer<EquipsConfig>().GetData(equipId) is { } row)
        {
            var fashion = avatar.m_Owner.CanUseWeaponFashion(equipId) ? avatar.m_Owner.GetWeaponFashion() : default;
            _weapons.Hold(ModelObj, row, fashion, weaponLocate);
            _weapons.Polish(growthLv > 0 ? row.equipGrowthMatId : strengLv > 0 ? row.equipMatId : 0);
        }
        Repaint();
    }

    public int PlayShaderEffect(string? name, float seconds, float speed) => _shaders.Play(name, seconds, speed);
    public void PauseShaderEffect(int id, bool pause) => _shaders.Pause(id, pause);
    public void StopShaderEffect(int id) => _shaders.Stop(id);

    /// <summary>Sounds that follow the speed of a skill have a source of their own, so that the others keep their pitch.</summary>
    public SceneObject? GetAudioTrans(bool isPitchChange) =>
        isPitchChange && ModelObj != null ? _pitchedVoice ??= new SceneObject("Voice", avatar.m_RootTransform) : null;

    public void Shake(BattleExpressionConfig config, int direction) => _shake.Start(ModelObj, config, direction);
    public void StopShake(bool immediate) => _shake.Stop(immediate);

    public void UpdateGraphic(int delta)
    {
        _shake.Update(delta);
        _weapons.Update(delta);
        float fade = avatar.m_Owner is BattleHero { IsRebirthProtect: true } ? 1 - Showing.Global.invincibleAlpha : 0;
        var light = IsRivalTwin() ? TwinLight : Color.White;
        var tone = new Color(_intensity * light.R, _intensity * light.G, _intensity * light.B);
        var paint = (tone == Color.White ? default : tone, _shaders.Update(delta), fade, avatar.m_Owner.IsMainActor() ? Unlost : default);
        if (paint == _paint)
            return;
        _paint = paint;
        Repaint();
    }

    public void Dispose()
    {
        _shake.Stop(immediate: true);
        _shaders.Stop(_lookShader);
        _weapons.Drop();
        _outfit.TakeOff();
        ModelObj?.Destroy();
        ModelObj = null;
    }

    private bool IsRivalTwin()
    {
        if (!ClientPlayer.IsPvp || avatar.m_Owner is not BattleHero hero || HpBar.IsOwnSide(hero))
            return false;
        foreach (var other in hero.CurScene.GetAllHeros())
            if (other.UnitData.JobId == hero.UnitData.JobId && HpBar.IsOwnSide(other))
                return true;
        return false;
    }

    /// <summary>A model that does not load leaves the root empty, and the unit works on.</summary>
    private void Take(Prefab? template)
    {
        var last = ModelObj;
        Dispose();
        if (template == null)
            return;
        ModelObj = template.Instantiate(avatar.m_RootTransform);
        ModelObj.ResetTransform();
        ModelObj.SetLayer(Layers.GetIndex("Model"), true);
        if (last != null)
            HandOver(last, ModelObj);
        ShowOrHide();
        Repaint();
    }

    /// <summary>What the pools have lent to the last figure belongs to buffs, marks and skills: it goes on at the same points of the new one.</summary>
    private static void HandOver(SceneObject last, SceneObject model)
    {
        foreach (var point in (SceneObject[])[last, .. last.Children])
            foreach (var guest in point.Children.Where(static child => GameObjectPools.Instance.Get(child.Id) != null).ToArray())
                guest.SetParent(point == last ? model : model.Find(point.Name) ?? model);
    }

    private void Dress()
    {
        if (ModelObj == null || _player == null)
            return;
        _outfit.PutOn(ModelObj, _player, _isInBattleDress);
        avatar.m_Owner.SetWeaponFashionData(_outfit.Weapon);
        Repaint();
    }

    private void Repaint()
    {
        if (ModelObj == null)
            return;
        ModelObj.GetAll(_painted, includeChildren: true, includeInactive: true);
        foreach (var view in _painted)
        {
            // What hangs on a unit for a while goes back to a pool, and would keep the paint.
            if (view.Object.Layer != ModelObj.Layer)
                continue;
            view.SetEffect(ModelEffect.Tint, _paint.Tone);
            view.SetEffect(ModelEffect.Flash, _paint.Flash);
            view.SetEffect(ModelEffect.Fade, new Color(0, 0, 0, _paint.Fade));
            view.SetEffect(ModelEffect.Silhouette, _paint.Through);
        }
    }
}
