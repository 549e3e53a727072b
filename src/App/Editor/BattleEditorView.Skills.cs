/*
 * Connects the skill panels to the toolbar, looks up skills by id and keeps the last loaded skill
 * page in memory. BindSkillControls must run first, because the panel fields are null until then.
 * The passive skill panel takes its page from GetSkillPage, edits that same object and saves it
 * under the class it was opened for. Clearing the saved skills drops the cached page and closes
 * the panels, so stale data is not written back.
 */
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.App.Editor;

// The skill settings, including the panel for passive skills.
public partial class BattleEditorView
{
    private SettingsGroup _skillSettingsPanel = null!;
    private PassiveSkillGroup _passiveSkillPanel = null!;
    private SkillSettingPage? _cachedSkillPage;
    /// <summary>
    /// The class that the cached page belongs to. It only has meaning while _cachedSkillPage is not
    /// null.
    /// </summary>
    private int _cachedSkillPageHeroClassId;

    private void BindSkillControls()
    {
        _skillSettingsPanel = new SettingsGroup(this, SceneObject.GetRequired("SkillSettings"));
        _passiveSkillPanel = new PassiveSkillGroup(this, SceneObject.GetRequired("PassiveSkillSettings"));
        // The class id is read on each click, so the panel opens for the main player's class at
        // that moment, or for 0 if there is none.
        SceneObject.AddClickHandler("ToolBar/BtnSkillSettings", () => _skillSettingsPanel.Show(LocalHeroClassId));
        SceneObject.AddClickHandler("ToolBar/BtnPassiveSkillSettings", () => _passiveSkillPanel.Show(LocalHeroClassId));
        _skillPauseField = SceneObject.GetRequired<TextField>("SkillSettings/TiledMode/SkillPauseInput");
        _skillPauseField.Submitted.Add(SetPausesForSelectedSkill);
    }

    private SkillSettingPage GetSkillPage(int jobId)
    {
        if (_cachedSkillPage == null || jobId != _cachedSkillPageHeroClassId)
            (_cachedSkillPage, _cachedSkillPageHeroClassId) = (BattleHelper.GetEditorPrefsSkills(jobId), jobId);
        return _cachedSkillPage;
    }

    /// <summary>Closes both skill panels, because an open panel could overwrite new settings.</summary>
    private void HideSkillPanels()
    {
        _skillSettingsPanel.Hide();
        _passiveSkillPanel.Hide();
    }

    private void ClearSavedSkills()
    {
        // Use the hero's current class, because a newly selected class only takes effect after a reload.
        BattleHelper.ClearEditorPrefsSkills(m_InitJobId);
        GameLuaBridge.WriteDefaultEditorSkills();
        // Forces the next GetSkillPage call to load the page again, even for the same class.
        _cachedSkillPage = null;
        HideSkillPanels();
        ShowMessage("The hero's skills will be reset on the next reload.");
    }

    private static SkillConfig? GetSkill(int id) => id == 0 ? null : DataManager.GetContainer<SkillsConfig>().GetData(id);

    /// <summary>Returns the skill with the given id. If it does not exist, shows an error and returns null.</summary>
    private SkillConfig? FindSkillOrShowError(int id)
    {
        var skill = GetSkill(id);
        // Id 0 means no skill, so it returns null without an error. Callers that accept 0 must
        // test for it themselves.
        if (skill == null && id != 0)
            ShowError($"Skill {id} does not exist.");
        return skill;
    }

    /// <summary>The panel that selects passive skills.</summary>
    public sealed class PassiveSkillGroup
    {
        private readonly BattleEditorView parentView;
        private readonly SceneObject m_Obj;
        private readonly TextField m_PassiveInput;
        private readonly Label m_LabSkills;
        private SkillSettingPage m_SkillPageData = new();
        private int m_JobId;

        public PassiveSkillGroup(BattleEditorView view, SceneObject panel)
        {
            (parentView, m_Obj) = (view, panel);
            (m_PassiveInput, m_LabSkills) = (panel.GetRequired<TextField>("PassiveInput"), panel.GetRequired<Label>("LabPassiveSkills"));
            panel.AddClickHandler("BtnOK", Apply);
        }

        public void Show(int jobId)
        {
            m_Obj.Active = true;
            (m_JobId, m_SkillPageData) = (jobId, parentView.GetSkillPage(jobId));
            // The label marks ids that are not passive skills in red, while the input gets plain
            // ids, because Apply parses that text again.
            m_LabSkills.Text = string.Join(',', m_SkillPageData.passiveSkills.Select(id => IsPassiveSkill(id) ? $"{id}" : $"<color=red>{id}</color>"));
            m_PassiveInput.Text = string.Join(',', m_SkillPageData.passiveSkills);
        }

        public void Hide() => m_Obj.Active = false;

        /// <summary>
        /// Also false for 0 and for ids missing from the table, because GetSkill returns null for
        /// them.
        /// </summary>
        private static bool IsPassiveSkill(int id) => GetSkill(id) is { } skill && SkillCommonConfig.GetSkillType(skill) == (int)SKILL_TYPE.Passive;

        private void Apply()
        {
            // This list belongs to the page that GetSkillPage handed out, so refilling it in place
            // also updates the cached page while it is still held there.
            m_SkillPageData.passiveSkills.Clear();
            // For "12,abc,,15", the empty part is dropped, "abc" only raises an error, and 12 and
            // 15 are stored. A number that is not a passive skill raises an error but is still
            // stored, and appears in red when the panel is next shown.
            foreach (string part in m_PassiveInput.Text.Split(',', StringSplitOptions.RemoveEmptyEntries))
            {
                bool isNumber = int.TryParse(part, out int id);
                if (isNumber)
                    m_SkillPageData.passiveSkills.Add(id);
                if (!isNumber || !IsPassiveSkill(id))
                    parentView.ShowError($"\"{part}\" is not a passive skill.");
            }
            BattleHelper.SaveEditorPrefsSkills(m_JobId, m_SkillPageData);
            Hide();
        }
    }
}
