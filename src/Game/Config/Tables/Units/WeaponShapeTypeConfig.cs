using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>
/// The idle and movement animations for a weapon form. Fields prefixed with m_ are for male heroes, and fields prefixed with w_ are for female heroes.
/// </summary>
public sealed class WeaponShapeTypeConfig
{
    public int id;
    public int typeId; // weapon form
    public string? m_aniClipPath;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_idleAnis;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_idlePeaceAnis;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_idleFlyAnis;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_walkAnis;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_runAnis;
    public string? w_aniClipPath;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_idleAnis;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_idlePeaceAnis;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_idleFlyAnis;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_walkAnis;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_runAnis;
    [RefersTo(typeof(EquipConfig))] public int equipId; // EquipConfig id of the displayed model
}

/// <summary>The weapon form table. Rows can be looked up by id or by weapon form; the first match is returned.</summary>
public sealed class WeaponShapeTypesConfig : MultiKeyTable<WeaponShapeTypeConfig>
{
    private readonly Dictionary<int, WeaponShapeTypeConfig> m_FormDic = [];

    protected override bool IsAlwaysFullyLoaded => true;

    public WeaponShapeTypeConfig? GetData(int id) => Find(id);

    public WeaponShapeTypeConfig? GetDataByForm(int form) => m_FormDic.GetValueOrDefault(form);

    public override void Dispose()
    {
        base.Dispose();
        m_FormDic.Clear();
    }

    protected override void AddRow(WeaponShapeTypeConfig row)
    {
        base.AddRow(row);
        m_FormDic.TryAdd(row.typeId, row);
    }
}
