using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Models;

/// <summary>Manages the cosmetic items on a hero's model.</summary>
internal sealed class Outfit
{
    private readonly List<SceneObject> _outfitObjects = [], _hiddenParts = [];

    /// <summary>The cosmetic item that changes the appearance of the weapons, or the default value if there is none.</summary>
    public BattleFashionDisplayData Weapon { get; private set; }

    /// <summary>Creates an effect as a child of an object.</summary>
    public static SceneObject? AttachEffect(string? effect, SceneObject holder) =>
        ResourcesManager.Instance.LoadEffectPrefab(effect ?? "")?.Instantiate(holder);

    /// <summary>Attaches each model to its parent model, or to the holder if it has no parent. Parents must come before their children in the list.</summary>
    public static void AttachParts(List<AppearanceComponentDiyData> parts, SceneObject holder, Func<string, Prefab?> load)
    {
        var modelsByPosition = new Dictionary<int, SceneObject>();
        foreach (var part in parts)
        {
            var parent = modelsByPosition.GetValueOrDefault(part.parentPos, holder);
            if (load(part.modelRes ?? "")?.Instantiate(parent.Find("Part_" + part.pos) ?? parent) is not { } model)
                continue;
            model.SetLayer(holder.Layer, true);
            (model.Scale, model.EulerAngles) = (part.scale, part.rotation);
            modelsByPosition[part.pos] = model;
            if (BattleQualitySetting.IsEnableFashionEff)
                AttachEffect(part.modelEffect, model);
        }
    }

    public void PutOn(SceneObject model, PlayerData player, bool isBattle)
    {
        RemoveOutfit();
        foreach (var fashion in player.Fashions)
            if (fashion.Config is { } row && player.IsFashionTypeEnable(row.type) && !player.IsAppearType(row.type))
                AddCosmeticItem(model, isBattle ? new BattleFashionDisplayData(row, player.Sex, true) : fashion.displayData);
        foreach (var appearance in player.AppearFashionList)
            if (appearance is { isTypeChange: true, isHide: false } && player.IsFashionTypeEnable(appearance.displayData.type))
                AddCosmeticItem(model, appearance.displayData);
    }

    public void RemoveOutfit()
    {
        foreach (var piece in _outfitObjects)
            piece.Destroy();
        foreach (var part in _hiddenParts)
            part.Active = true;
        _outfitObjects.Clear();
        _hiddenParts.Clear();
        Weapon = default;
    }

    private void AddCosmeticItem(SceneObject model, in BattleFashionDisplayData piece)
    {
        if (piece.type == BattleFashionDisplayData.WeaponCosmeticSlot)
        {
            Weapon = piece;
            return;
        }
        AddModel(model, piece);
        if (!BattleQualitySetting.IsEnableFashionEff)
            return;
        foreach (var (effect, bind) in piece.effects ?? [])
            TrackOutfitObject(AttachEffect(effect, EffectDot.GetDotTrans(model, bind) ?? model));
        TrackOutfitObject(AttachEffect(piece.haloEff, model));
    }

    private void AddModel(SceneObject model, in BattleFashionDisplayData piece)
    {
        var resources = ResourcesManager.Instance;
        var holder = EffectDot.GetDotTrans(model, piece.wingBind) ?? model;
        var wornObject = resources.LoadActor(piece.modelRes ?? "")?.Instantiate(holder)
            ?? (piece.diyComponents == null ? null : new SceneObject("Look", holder));
        if (wornObject == null)
            return;
        TrackOutfitObject(wornObject);
        wornObject.SetLayer(model.Layer, true);
        AttachParts(piece.diyComponents ?? [], wornObject, resources.LoadActor);
        if (resources.LoadAnimClip(ClipPaths.GetPath(piece.modelAniPath ?? "", piece.modelAniName)) is { } clip)
        {
            var player = wornObject.GetOrAdd<AnimationPlayer>();
            player.Clip = clip;
            player.Play();
        }
        if (model.Find("Part_" + piece.type) is { } coveredPart)
        {
            coveredPart.Active = false;
            _hiddenParts.Add(coveredPart);
        }
    }

    private void TrackOutfitObject(SceneObject? piece)
    {
        if (piece != null)
            _outfitObjects.Add(piece);
    }
}
