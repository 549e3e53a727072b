using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Shell.Resources;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>Describes a dropped item: what it is, what it looks like and where it appears. Drops are not part of the battle state.</summary>
public sealed class LevelDropData : IDispose
{
    /// <summary>The localization key of the item name.</summary>
    public string dropName = "";

    public DROP_TYPE type;
    public int num;
    public int itemConfigId;
    public EquipInfo? equipInfo;
    /// <summary>Always Auto, because no code sets this field.</summary>
    public DropPickUpActionType pickActionType;
    /// <summary>Whether the drop is created in the level. If false, there is nothing to pick up.</summary>
    public bool CanShow;

    public int quality = 1;

    /// <summary>The resource path of the effect that shows the item quality. Empty if there is no effect.</summary>
    public string qualityPath = "";

    public Color qualityColor = Color.White;

    /// <summary>The resource path of the model, or null if there is no model.</summary>
    public string? resPath;

    /// <summary>
    /// The model spins around a pivot while it falls: offset is the position of the pivot, and rotateOffset is the position of the model relative to the pivot.
    /// </summary>
    public Vec3 offset, rotateOffset, rotation;
    public Vec3 scale = Vec3.One;
    public float nameHudY;

    /// <summary>The position where the drop appears, before it lands nearby. Currently equal to unitPos, because the random offset is always 0.</summary>
    public Vec3 position;

    public Vec3 unitPos;

    /// <summary>Unused.</summary>
    public LevelDropData()
    {
    }

    /// <summary>Creates the data from the server's drop info. A drop without a config has no name or model, but can still be picked up.</summary>
    public LevelDropData(DropEntityInfo info, Vec3 pos)
    {
        (type, itemConfigId, num, unitPos, CanShow) = ((DROP_TYPE)info.Type, info.Id, info.Count, pos, true);
        switch (type)
        {
            case DROP_TYPE.OBJECT_TYPE_NORMAL when LogIfMissing(DataManager.GetContainer<ItemsConfig>().GetData(info.Id)) is { } item:
                SetItemAppearance(item);
                break;
            case DROP_TYPE.OBJECT_TYPE_EQUIP when info.EquipDetail != null:
                SetEquipmentAppearance(info.EquipDetail);
                break;
            case DROP_TYPE.OBJECT_TYPE_COIN when LogIfMissing(DataManager.GetContainer<CurrencysConfig>().GetData(info.Id)) is { } currency:
                CanShow = currency.showDropMotel;
                if (!CanShow)
                    return;
                SetCoinAppearance(currency);
                break;
            case DROP_TYPE.OBJECT_TYPE_FASHION when LogIfMissing(DataManager.GetContainer<FashionsConfig>().GetData(info.Id)) is { } fashion:
                SetAppearance(BattleHelper.GetFashionNameBySex(fashion), fashion.quality, Global.dropItemModel);
                ApplyDefaultItemTransform();
                break;
            case DROP_TYPE.OBJECT_TYPE_BADGE when LogIfMissing(DataManager.GetContainer<BadgesConfig>().GetData(info.Id)) is { } badge:
                SetAppearance(badge.name, badge.quality, Global.dropItemModel);
                ApplyDefaultItemTransform();
                break;
        }

        qualityPath = GetEntryForQuality(equipInfo != null ? Global.qualityLists : Global.itemqualityLists) ?? "";
        if (Color.TryParse(GetEntryForQuality(Global.qualityLanguages), out var color))
            qualityColor = color;
        position = pos + FVector2.ToInt3XZ(BattleRandom.InsideUnitCircle(200, 1000, false)).vector3;
    }

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public void Dispose() => equipInfo = null;

    private T? LogIfMissing<T>(T? row) where T : class
    {
        if (row == null)
            GameLog.LogError($"Drop {type} {itemConfigId}: its {typeof(T).Name} does not exist, so it has no name and model");
        return row;
    }

    private string? GetEntryForQuality(string[]? table) => quality >= 1 && quality <= table?.Length ? table[quality - 1] : null;

    private void SetAppearance(string? name, int itemQuality, string? model) =>
        (dropName, quality, resPath) = (name ?? "", itemQuality, string.IsNullOrEmpty(model) ? null : $"{ResourceDefine.BATTLE_DROP}/{model}");

    private void SetItemAppearance(ItemConfig item)
    {
        SetAppearance(item.itemName, item.quality, string.IsNullOrEmpty(item.dropRes) ? Global.dropItemModel : item.dropRes);
        ApplyDefaultItemTransform();
        rotation = item.dropModelRotation is { } modelRotation ? new Vec3(modelRotation.x, modelRotation.y, modelRotation.z) : rotation;
        offset = item.dropModelOffset is { } modelOffset ? new Vec3(modelOffset.x, modelOffset.y, modelOffset.z) : offset;
        rotateOffset = item.dropModelRotateOffset is { } pivot ? new Vec3(pivot.x, pivot.y, pivot.z) : rotateOffset;
        scale = item.dropModelscale is { } modelScale ? new Vec3(modelScale.x, modelScale.y, modelScale.z) : scale;
    }

    private void SetEquipmentAppearance(EquipInfo detail)
    {
        if (LogIfMissing(DataManager.GetContainer<EquipsConfig>().GetData(detail.BaseInfo?.ConfigId ?? 0)) is not { } equip)
            return;
        SetAppearance(equip.name, detail.BaseInfo?.Quality ?? 1, equip.dropModel);
        equipInfo = detail;
        nameHudY = equip.dropNameOffset;
        rotation = equip.dropModelRotation is { } modelRotation ? new Vec3(modelRotation.x, modelRotation.y, modelRotation.z) : rotation;
        offset = equip.dropModelOffset is { } modelOffset ? new Vec3(modelOffset.x, modelOffset.y, modelOffset.z) : offset;
        rotateOffset = equip.dropModelRotateOffset is { } pivot ? new Vec3(pivot.x, pivot.y, pivot.z) : rotateOffset;
        scale = equip.dropModelscale is { } modelScale ? new Vec3(modelScale.x, modelScale.y, modelScale.z) : scale;
    }

    private void SetCoinAppearance(CurrencyConfig currency)
    {
        SetAppearance(currency.itemName, currency.quality, Global.dropCoinModel);
        nameHudY = Global.dropCoinNameOffset;
        rotation = Global.dropCoinRotation is { } modelRotation ? new Vec3(modelRotation.x, modelRotation.y, modelRotation.z) : rotation;
        offset = Global.dropCoinOffset is { } modelOffset ? new Vec3(modelOffset.x, modelOffset.y, modelOffset.z) : offset;
        rotateOffset = Global.dropCoinRotationOffset is { } pivot ? new Vec3(pivot.x, pivot.y, pivot.z) : rotateOffset;
        scale = Global.dropCoinscale is { } modelScale ? new Vec3(modelScale.x, modelScale.y, modelScale.z) : scale;
    }

    private void ApplyDefaultItemTransform()
    {
        nameHudY = Global.dropNameOffset;
        rotation = Global.dropItemRotation is { } modelRotation ? new Vec3(modelRotation.x, modelRotation.y, modelRotation.z) : rotation;
        offset = Global.dropItemOffset is { } modelOffset ? new Vec3(modelOffset.x, modelOffset.y, modelOffset.z) : offset;
        rotateOffset = Global.dropItemRotationOffset is { } pivot ? new Vec3(pivot.x, pivot.y, pivot.z) : rotateOffset;
        scale = Global.dropModelscale is { } modelScale ? new Vec3(modelScale.x, modelScale.y, modelScale.z) : scale;
    }
}

public enum DROP_TYPE
{
    NONE = 0,
    OBJECT_TYPE_NORMAL = 1,
    OBJECT_TYPE_EQUIP = 2,
    OBJECT_TYPE_COIN = 3,
    OBJECT_TYPE_FASHION = 4,
    /// <summary>Unused. Only referenced by BattleDropedCache, which is itself unused.</summary>
    OBJECT_TYPE_CHANGE_CARD = 5,
    OBJECT_TYPE_BADGE = 8,
    /// <summary>Unused.</summary>
    OBJECT_TYPE_DROP_POOL = 10,
    /// <summary>Unused.</summary>
    OBJECT_TYPE_ITEM_MAX = 11,
}

public enum DropPickUpActionType
{
    Auto = 0,
    /// <summary>Unused.</summary>
    Manual = 1,
}
