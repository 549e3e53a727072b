/*
 * Drives the editor's skill panels with simulated clicks and typed text, then checks two results:
 * the page stored in the preferences and the skills the hero has in battle. A test opens a panel,
 * edits a row or slot and usually presses an apply button, which writes the page that
 * StoredSkillPage reads back. The click on ReloadButtonPath comes after that, because the hero's
 * skills are compared with the stored page only after a reload. DescribeSlots turns stored slots
 * into short text, so that one string comparison covers slot numbers, skill ids and their order.
 */
using Frameward.App.Editor;

namespace Frameward.App.Tests.Editor;

public class SkillPanelTests : EditorTest
{
    /// <summary>
    /// The suffix 1 is the same number that is passed to GetEditorPrefsSkills and
    /// SaveEditorPrefsSkills. The test of corrupted settings writes raw JSON under this key, so
    /// both must change together.
    /// </summary>
    private const string OpenButtonPath = "ToolBar/BtnSkillSettings", SkillsPreferenceKey = "BattleEditorSkills_1";

    /// <summary>
    /// Reads the preferences again on every access, so assertions see what was stored and not what
    /// a panel shows. Reading can have a side effect: a page that cannot be read is deleted.
    /// </summary>
    private static SkillSettingPage StoredSkillPage => BattleHelper.GetEditorPrefsSkills(1);

    /// <summary>
    /// A row holds a chain of phases without gaps: a phase can be filled only if the one before it
    /// is filled, and cleared only if the one after it is empty.
    /// </summary>
    [Fact]
    public void SkillPhasesMustBeContiguous()
    {
        Click(OpenButtonPath, "Settings/Back/BtnClearSkill");
        Assert.False(View.Find("SkillSettings")!.Active); // otherwise, the panel would overwrite the new settings
        // Clearing has closed the panel, so it must be opened again before its reset button can be
        // clicked.
        Click(OpenButtonPath, "SkillSettings/BtnReset");
        Assert.Equal([" 10101", "", "", "", "", ""], Enumerable.Range(0, 6).Select(row => Find<Label>($"{GroupRowPathPrefix}{row}/TextName").Text));
        Assert.False(View.Find(GroupRowPathPrefix + "0/Skills/Skill2")!.Active);

        SetPhaseSkill(2, 10301); // rejected because phase 1 is empty
        SetPhaseSkill(1, 10201);
        SetPhaseSkill(2, 10401);
        SetPhaseSkill(1, 0); // rejected because phase 2 is not empty
        // With BtnLeft, applying stores the phases in the order entered, 10201 and then 10401.
        // After BtnRight and a reload the stored order is 10401, 10201, without a second click on
        // BtnApply, and the hero's slot starts with 10401.
        Click("SkillSettings/GroupMode/BtnLeft", GroupRowPathPrefix + "1/BtnApply");
        // The range 1..2 holds just the group at index 1, so the other groups cannot disturb the
        // comparison.
        Assert.Equal("1:10201,10401", DescribeSlots(StoredSkillPage.groups[1..2]));
        Click("SkillSettings/GroupMode/BtnRight", ReloadButtonPath);
        Assert.Equal("1:10401,10201", DescribeSlots(StoredSkillPage.groups[1..2]));
        Assert.Equal(10401, Hero.GetComboSkill(1)!.GetFirstSkillId());
        Assert.True(Find<Toggle>(GroupRowPathPrefix + "2/Skills/Skill1").IsOn);
        Assert.Empty(Errors);

        static void SetPhaseSkill(int phase, int id)
        {
            // The row has one input field for its phases, so the phase must be selected before the
            // id is submitted. The id 0 asks to empty the phase.
            Click($"{GroupRowPathPrefix}1/Skills/Skill{phase}");
            SubmitField(GroupRowPathPrefix + "1/InputValue", id.ToString(), GroupRowPathPrefix + "1/BtnRefresh");
        }
    }

    [Fact]
    public void ReloadRestoresDefaultSkillsAfterClearing()
    {
        // Saves a page with slot 1 alone, bypassing the panel, so that the hero first has a skill
        // that differs from the default 10201.
        BattleHelper.SaveEditorPrefsSkills(1, new() { groups = [new(1, 10301)] });
        Click(ReloadButtonPath);
        Assert.Equal(10301, Hero.GetComboSkill(1)!.GetFirstSkillId());
        // Reloads while the panel is open on cleared settings. Slots 0 and 1 must then both have
        // their defaults, although the page saved above had no slot 0.
        Click("Settings/Back/BtnClearSkill", OpenButtonPath, ReloadButtonPath);
        Assert.Equal((10101, 10201), (Hero.GetComboSkill(0)!.GetFirstSkillId(), Hero.GetComboSkill(1)!.GetFirstSkillId()));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// After clearing, a change to one kind of skill must not leave the hero with that change
    /// alone. The first half edits passive skills and the second half edits one group.
    /// </summary>
    [Fact]
    public void ChangingClearedSkillsKeepsDefaultSkills()
    {
        const string clearButton = "Settings/Back/BtnClearSkill";
        Click(clearButton, "ToolBar/BtnPassiveSkillSettings");
        SubmitField("PassiveSkillSettings/PassiveInput", "40101", "PassiveSkillSettings/BtnOK");
        Click(ReloadButtonPath);
        Assert.Equal(10201, Hero.GetComboSkill(1)?.GetFirstSkillId());
        Assert.Equal([40101], StoredSkillPage.passiveSkills);

        Click(clearButton, OpenButtonPath, GroupRowPathPrefix + "2/Skills/Skill1");
        SubmitField(GroupRowPathPrefix + "2/InputValue", "10401", GroupRowPathPrefix + "2/BtnRefresh");
        Click(GroupRowPathPrefix + "2/BtnApply", ReloadButtonPath);
        // Slot 2 has the edited skill, while the untouched slots 1 and 80 still have their
        // defaults.
        Assert.Equal((10201, 10401, 10601), (SkillInSlot(1), SkillInSlot(2), SkillInSlot(80)));

        // A missing slot gives null, so the comparison fails with readable values instead of an
        // exception.
        static int? SkillInSlot(int slot) => Hero.GetComboSkill(slot)?.GetFirstSkillId();
    }

    /// <summary>
    /// The id is refreshed but not applied before the switch to tiled mode and back. The later
    /// BtnApply can store it only if the panel kept the pending edit.
    /// </summary>
    [Fact]
    public void SwitchingModeKeepsUnsavedChanges()
    {
        Click(OpenButtonPath, GroupRowPathPrefix + "1/Skills/Skill1");
        SubmitField(GroupRowPathPrefix + "1/InputValue", "10401", GroupRowPathPrefix + "1/BtnRefresh");
        Click("SkillSettings/Toggles/ToggleTiled", "SkillSettings/Toggles/ToggleGroup", GroupRowPathPrefix + "1/BtnApply");
        Assert.Equal("1:10401", DescribeSlots(StoredSkillPage.groups[1..2]));
    }

    [Fact]
    public void SavingOneSkillTypeKeepsOthers()
    {
        // Opens both panels together, because the test alternates between them to see whether
        // saving one overwrites the other.
        Click(OpenButtonPath, "ToolBar/BtnPassiveSkillSettings", "SkillSettings/Toggles/ToggleTiled", TiledModePath + "Skills/Slot3");
        SubmitField(TiledModePath + "InputValue", "10301", TiledModePath + "BtnRefresh");
        // BtnRefresh changes the panel only. The stored page still has nothing but slot 0.
        Assert.Equal("0:10101", DescribeFilledSlots());
        // Saves the passive skills while the edit of slot 3 is still pending. The entry "x" is
        // dropped, and 10101 is kept but shown in red further down.
        SubmitField("PassiveSkillSettings/PassiveInput", "40101,x,10101", "PassiveSkillSettings/BtnOK");
        Click(TiledModePath + "BtnApply");
        // Entries have the form slot:id. The 7 has no id and adds no slot, so just slots 5 and 50
        // are stored.
        SubmitField(TiledModePath + "QteInput", "5:10401,7,50:10901");
        Click(TiledModePath + "BtnApply");
        Assert.Equal("0:10101 3:10301 5:10401 50:10901", DescribeFilledSlots());
        // Submitting an empty field removes slot 50 from the stored page without BtnApply, but
        // leaves slot 5.
        SubmitField(TiledModePath + "QteInput", "");
        Assert.Equal("0:10101 3:10301 5:10401", DescribeFilledSlots());

        Click(ReloadButtonPath, "ToolBar/BtnPassiveSkillSettings");
        Assert.Equal("40101,<color=red>10101</color>", Find<Label>("PassiveSkillSettings/LabPassiveSkills").Text);
        Assert.Equal((SKILLPAGE_MODE.Rookie, 10301), (Hero.PlayerData!.SkillMode, Hero.GetComboSkill(3)!.GetFirstSkillId()));

        // The tiled list also contains slots without phases, which would otherwise appear as a
        // bare number and colon.
        static string DescribeFilledSlots() => DescribeSlots(StoredSkillPage.tiled.Where(slot => slot.GetPhaseCount() > 0));
    }

    [Fact]
    public void SkillPauseFramesAreParsedAndFormatted()
    {
        const string panel = "SkillSettings/SkillPausePanel/";
        Click(OpenButtonPath, "SkillSettings/Toggles/ToggleTiled", TiledModePath + "Skills/Slot1");
        SubmitField(TiledModePath + "InputValue", "10201", TiledModePath + "BtnRefresh");
        // The order of the pairs matters because a rejected input leaves the previous value: "0"
        // is refused, so "0*15" from the pair before it stays. Accepted input is normalised, for
        // example "0*12*30,1" becomes "1,0*12*30".
        foreach (var (typed, shown) in new[] { ("0*12*30,1", "1,0*12*30"), ("0*15", "0*15"), ("0", "0*15"), ("1", "1,"), ("1,0*4", "1,0*4") })
        {
            SubmitField(TiledModePath + "SkillPauseInput", typed);
            Assert.Equal(shown, Find<TextField>(TiledModePath + "SkillPauseInput").Text);
        }
        Click("SkillSettings/BtnSkillPause");
        // "1*x" is refused, so the content still comes from the last slot input: "1,0*4" for skill
        // 10201 became "10201*0*4,10201*1". In the second input "1001*0" is dropped for lack of a
        // third number, and of the two entries for 7*0 the first wins. Empty input clears
        // everything.
        foreach (var (typed, kept) in new[] { ("1*x", "10201*0*4,10201*1"), ("1001*0,1002*1,7*0*3,7*0*4", "7*0*3,1002*1"), ("", "") })
        {
            SubmitField(panel + "AllPauseInput", typed, panel + "BtnApplyAllPause");
            Assert.Equal(kept, BattleEditorView.m_SkillPauseContent);
        }
    }

    [Fact]
    public void CorruptedSettingsAreRepairedOrDeleted()
    {
        // Slot 1 mixes a known skill with the unknown ids 7 and 8, while slot 2 is valid.
        Preferences.Set(SkillsPreferenceKey,
            """{"groups":[{"SoltId":1,"Skills":[{"ConfigId":10201},{"ConfigId":7},{"ConfigId":8}]},{"SoltId":2,"Skills":[{"ConfigId":10301}]}]}""");
        // One unknown id empties its whole slot, which is then described as "1:", but the next
        // slot survives. Only the first unknown id, 7, is logged.
        Assert.Equal("1: 2:10301", DescribeSlots(StoredSkillPage.groups));
        Assert.Equal("Editor Skill not exist! id:7", Assert.Single(NonErrorLogLines, line => line.StartsWith("Editor Skill")));

        // Covers text that is cut off, JSON that is valid but null, and a list with a null
        // element.
        foreach (string damaged in new[] { "{", "null", """{"tiled":[null]}""" })
        {
            Preferences.Set(SkillsPreferenceKey, damaged);
            // This read must come before the check of the key, since reading is what deletes the
            // damaged entry.
            Assert.Empty(StoredSkillPage.tiled);
            Assert.False(Preferences.Has(SkillsPreferenceKey));
        }
        Assert.All(Errors, error => Assert.StartsWith("EditorPrefsSkill data err! Reset now!", error));

        // The tuple is stored under its field names Item1 to Item4, so reordering its elements
        // would change the meaning of data that is already stored.
        BattleHelper.SaveEditorPrefsMonsterData(new() { monsterInfo = [(1001, 1, 2, 3)] });
        Assert.Equal("""{"monsterInfo":[{"Item1":1001,"Item2":1,"Item3":2,"Item4":3}]}""", Preferences.GetString("BattleEditorMonsterData"));
        Preferences.Set("BattleEditorMonsterData", "[");
        Click(ReloadButtonPath);
        Assert.Contains("Cannot read the stored monsters", MessageText);
    }

    [Fact]
    public void SkillsOfWrongTypeDoNotThrow()
    {
        List<string> exceptions = [];
        // Collects exceptions from the log with their stack traces, so the loop can go through all
        // ids and a failure shows everything that was thrown.
        Log.Received += line => exceptions.AddRange(line.Severity == LogSeverity.Exception ? [line.Text + line.StackTrace] : []);
        foreach (int id in new[] { 10100, 10801, 10901, 11001, 20401, 31400, 40101, 50200, 51000 })
        {
            // Puts the same id into slot 0, twice into slot 1, into the negative slot -3 and among
            // the passive skills, together with 777. This combines wrong types with duplicate and
            // out-of-range slots.
            BattleHelper.SaveEditorPrefsSkills(1, new() { groups = [new(0, id), new(1, id), new(1, id), new(-3, id)], passiveSkills = [id, 777] });
            Click(ReloadButtonPath);
            PlayInput("+1 tap U", "+30 tap J", "+30 tap F12");
        }
        Assert.Empty(exceptions);
    }

    /// <summary>
    /// Gives "slot:id,id" for each slot, separated by spaces. Slot 1 with 10201 and 10401 becomes
    /// "1:10201,10401", and a slot without skills becomes "1:". Skills must not be null.
    /// </summary>
    private static string DescribeSlots(IEnumerable<ComboSkillData> slots) =>
        string.Join(' ', slots.Select(slot => $"{slot.SoltId}:{string.Join(',', slot.Skills!.Select(skill => skill.ConfigId))}"));
}
