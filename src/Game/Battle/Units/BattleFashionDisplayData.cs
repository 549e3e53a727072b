using Frameward.Game.Battle.Players;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Netprotocol;

namespace Frameward.Game.Battle.Units;

/// <summary>Appearance of one piece of an outfit: its model, effects and components.</summary>
public readonly struct BattleFashionDisplayData
{
    public const int WeaponCosmeticSlot = 6;
    private const int StretchCustomizationType = 1, ResizeCustomizationType = 2, TiltCustomizationType = 3; // ways in which a player can customize a component

    /// <summary>Whether an outfit is set.</summary>
    public readonly bool isInit;

    /// <summary>Unused. 0: equipped cosmetic item. 1: appearance override that is shown instead of the equipped item. -1: no outfit.</summary>
    public readonly int appearType;

    /// <summary>The cosmetic slot of the piece.</summary>
    public readonly int type;

    public readonly string? haloEff;
    public readonly string? modelRes;
    /// <summary>Unused.</summary>
    public readonly int wearShow;
    /// <summary>Folder of the animation clip that the piece's model plays. Not used for weapons.</summary>
    public readonly string? modelAniPath;
    public readonly string? modelAniName;
    /// <summary>Effects that are attached to the hero's model. Not used for weapons.</summary>
    public readonly List<BattleFashionEff>? effects;
    /// <summary>The attachment point on the hero's model for this outfit piece. Not used for weapons.</summary>
    public readonly string? wingBind;
    public readonly List<(string? Effect, Vec3 Offset, Vec3 Rotation)>? weaponEffects;

    /// <summary>Components sorted by slot in ascending order, so that parents come before their children. Null if the appearance has no components.</summary>
    public readonly List<AppearanceComponentDiyData>? diyComponents;

    /// <summary>Id of the weapon's animation and effects in EquipPartAnisConfig. Only used for weapons.</summary>
    public readonly int aniShowId;
    /// <summary>Delay in ms before the weapon's additional animation (aniDelayConfigId) starts.</summary>
    public readonly int aniDelayMs;
    public readonly int aniDelayConfigId;

    /// <summary>Unused. Creates an empty outfit.</summary>
    public BattleFashionDisplayData(int _)
    {
        appearType = type = wearShow = -1;
        haloEff = modelRes = modelAniPath = modelAniName = wingBind = "";
    }

    public BattleFashionDisplayData(FashionConfig row, Sex sex, bool isBattle)
    {
        bool isWoman = sex == Sex.Woman;
        (isInit, appearType, type, wearShow) = (true, 0, row.type, row.wearShow);
        (aniShowId, wingBind, haloEff) = (row.aniShowId, row.wingBind, row.haloEff);
        var normalEffects = isWoman ? row.womanEffects : row.manEffects;
        modelRes = isBattle ? isWoman ? row.battleWomanModelResId : row.battleManModelResId : isWoman ? row.womanModelResId : row.manModelResId;
        effects = CreateEffects(isBattle ? isWoman ? row.battleWomanEffects : row.battleManEffects : normalEffects);
        var clip = isWoman ? row.womanLowModelAni : row.manLowModelAni;
        (modelAniPath, modelAniName) = (clip?.path ?? "", clip?.name ?? "");
        weaponEffects = type == WeaponCosmeticSlot ? CombineEffectsWithOffsets(normalEffects, row.effOffsets, row.effRotations) : [];
    }

    public BattleFashionDisplayData(AppearanceChangeConfig row, Sex sex, FashionOnSlotPresetInfo? preset)
    {
        bool isWoman = sex == Sex.Woman;
        (isInit, appearType, type, wearShow) = (true, 1, row.type, row.wearShow);
        (aniShowId, wingBind, haloEff) = (row.aniShowId, row.wingBind, row.efResources ?? "");
        (aniDelayMs, aniDelayConfigId) = (row.aniDelayMs?.ms ?? 0, row.aniDelayMs?.ani ?? 0);
        var normalEffects = isWoman ? row.womanEffects : row.manEffects;
        modelRes = isWoman ? row.womanModelResId : row.manModelResId;
        effects = CreateEffects(normalEffects);
        var clip = isWoman ? row.womanLowModelAni : row.manLowModelAni;
        (modelAniPath, modelAniName) = (clip?.path ?? "", clip?.name ?? "");
        weaponEffects = type == WeaponCosmeticSlot ? CombineEffectsWithOffsets(normalEffects, row.effOffsets, row.effRotations) : [];
        diyComponents = row.isComponent ? CreateComponents(row, preset) : null;
    }

    private static List<BattleFashionEff> CreateEffects(AttachedEffect[]? rows) => [.. (rows ?? []).Select(row => new BattleFashionEff(row.eff, row.bind))];

    /// <summary>Combines effects with their offsets and rotations. Skips effects that lack an offset or a rotation.</summary>
    private static List<(string?, Vec3, Vec3)> CombineEffectsWithOffsets(AttachedEffect[]? effects, WeaponEffectVector[]? offsets,
        WeaponEffectVector[]? rotations) =>
        [.. (effects ?? []).Zip(offsets ?? [], rotations ?? []).Select(entry => (entry.First.eff, entry.Second.ToVec3(), entry.Third.ToVec3()))];

    private static List<AppearanceComponentDiyData> CreateComponents(AppearanceChangeConfig appearance, FashionOnSlotPresetInfo? preset)
    {
        var parts = preset is { DiyList.Count: > 0 } ? preset.DiyList : (appearance.componentIDs ?? []).Select(id => new FashionOnSlotDiyInfo { PartId = id });
        var components = new List<AppearanceComponentDiyData>();
        foreach (var part in parts)
        {
            if (DataManager.GetContainer<AppearanceComponentsConfig>().GetData(part.PartId) is { } row)
                components.Add(CreateCustomizedComponent(row, part));
            else
                GameLog.LogErrorFormat("AppearanceComponentConfig {0} not found!!!", part.PartId);
        }
        StableSort.Sort(components, (a, b) => a.pos.CompareTo(b.pos));
        return components;
    }

    private static AppearanceComponentDiyData CreateCustomizedComponent(AppearanceComponentConfig row, FashionOnSlotDiyInfo part)
    {
        Vec3 scale = Vec3.One, rotation = Vec3.Zero;
        foreach (var change in part.DiyParamList)
        {
            float amount = change.DiyIntValue / 1000f;
            if (change.DiyType == StretchCustomizationType)
                scale = new Vec3(scale.X * amount, scale.Y, scale.Z);
            else if (change.DiyType == ResizeCustomizationType)
                scale *= amount;
            else if (change.DiyType == TiltCustomizationType)
                rotation = new Vec3(amount, 0, 0);
        }
        return new AppearanceComponentDiyData(row, scale, rotation);
    }
}

/// <summary>A visual effect of an outfit and the point that it is attached to.</summary>
public readonly record struct BattleFashionEff(string? eff, string? bind);
