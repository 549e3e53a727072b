using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>How a hero moves with a kind of weapon: m_ for men, w_ for women.</summary>
public sealed class WeaponShapeTypeConfig
{
    public int id;
    public int typeId; // weapon form
    public string? m_aniClipPath;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_idleAnis;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_idlePeaceAnis;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_idleFlyAnis;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_walkAnis;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{m_aniClipPath}")] public string[]? m_runAnis;
    public string? w_aniClipPath;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_idleAnis;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_idlePeaceAnis;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_idleFlyAnis;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_walkAnis;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{w_aniClipPath}")] public string[]? w_runAnis;
    [Names(typeof(EquipConfig))] public int equipId; // EquipConfig whose model is shown
}

/// <summary>The weapon shapes by id and by form. The first row of each counts.</summary>
public sealed class WeaponShapeTypesConfig : ListTable<WeaponShapeTypeConfig>
{
    private readonly Dictionary<int, WeaponShapeTypeConfig> m_FormDic = [];

    protected override bool IsAlwaysWhole => true;

    public WeaponShapeTypeConfig? GetData(int id) => Find(id);

    public WeaponShapeTypeConfig? GetDataByForm(int form) => m_FormDic.GetValueOrDefault(form);

    public override void Dispose()
    {
        base.Dispose();
        m_FormDic.Clear();
    }

    protected override void Keep(WeaponShapeTypeConfig row)
    {
        base.Keep(row);
        m_FormDic.TryAdd(row.typeId, row);
    }
}
