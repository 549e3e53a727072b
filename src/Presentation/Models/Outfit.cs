using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Models;

/// <summary>The fashion that a hero's figure wears.</summary>
internal sealed class Outfit
{
    /// <summary>That position is shown by <see cref="Weapons"/>.</summary>
    private const int WeaponPosition = 6;

    private readonly List<SceneObject> _worn = [], _covered = [];

    /// <summary>What is worn in the weapon's position; empty without such a piece.</summary>
    public BattleFashionDisplayData Weapon { get; private set; }

    /// <summary>An effect that lasts as long as what it hangs on.</summary>
    public static SceneObject? Hang(string? effect, SceneObject holder) => ResourcesManager.Instance.LoadEffectPrefab(effect ?? "")?.Instantiate(holder);

    /// <summary>Builds a look of several parts, each on the one that it names or else on the holder.</summary>
    public static void Assemble(List<AppearanceComponentDiyData> parts, SceneObject holder, Func<string, Prefab?> load)
    {
        var made = new Dictionary<int, SceneObject>();
        foreach (var part in parts)
        {
            var parent = made.GetValueOrDefault(part.parentPos, holder);
            if (load(part.modelRes ?? "")?.Instantiate(parent.Find("Part_" + part.pos) ?? parent) is not { } model)
                continue;
            model.SetLayer(holder.Layer, true);
            (model.Scale, model.EulerAngles) = (part.scale, part.rotation);
            made[part.pos] = model;
            if (BattleQualitySetting.IsEnableFashionEff)
                Hang(part.modelEffect, model);
        }
    }

    public void PutOn(SceneObject model, PlayerData player, bool isBattle)
    {
        TakeOff();
        foreach (var fashion in player.Fashions)
            if (fashion.Config is { } row && player.IsFashionTypeEnable(row.type) && !player.IsAppearType(row.type))
                Wear(model, isBattle ? new BattleFashionDisplayData(row, player.Sex, true) : fashion.displayData);
        foreach (var look in player.AppearFashionList)
            if (look is { isTypeChange: true, isHide: false } && player.IsFashionTypeEnable(look.displayData.type))
                Wear(model, look.displayData);
    }

    public void TakeOff()
    {
        foreach (var piece in _worn)
            piece.Destroy();
        foreach (var part in _covered)
            part.Active = true;
        _worn.Clear();
        _covered.Clear();
        Weapon = default;
    }

    private void Wear(SceneObject model, in BattleFashionDisplayData piece)
    {
        if (piece.type == WeaponPosition)
        {
            Weapon = piece;
            return;
        }
        WearModel(model, piece);
        if (!BattleQualitySetting.IsEnableFashionEff)
            return;
        foreach (var (effect, bind) in piece.effects ?? [])
            Keep(Hang(effect, EffectDot.GetDotTrans(model, bind) ?? model));
        Keep(Hang(piece.haloEff, model.Parent ?? model));
    }

    private void WearModel(SceneObject model, in BattleFashionDisplayData piece)
    {
        var resources = ResourcesManager.Instance;
        var holder = EffectDot.GetDotTrans(model, piece.wingBind) ?? model;
        var worn = resources.LoadActor(piece.modelRes ?? "")?.Instantiate(holder) ?? (piece.diyComponents == null ? null : new SceneObject("Look", holder));
        if (worn == null)
            return;
        Keep(worn);
        worn.SetLayer(model.Layer, true);
        Assemble(piece.diyComponents ?? [], worn, resources.LoadActor);
        if (resources.LoadAnimClip(ClipPaths.Of(piece.modelAniPath ?? "", piece.modelAniName)) is { } clip)
        {
            var player = worn.GetOrAdd<AnimationPlayer>();
            player.Clip = clip;
            player.Play();
        }
        if (model.Find("Part_" + piece.type) is { } bare)
        {
            bare.Active = false;
            _covered.Add(bare);
        }
    }

    private void Keep(SceneObject? piece)
    {
        if (piece != null)
            _worn.Add(piece);
    }
}
