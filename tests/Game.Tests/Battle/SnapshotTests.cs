using System.Security.Cryptography;
using System.Text;

namespace Frameward.Game.Tests.Battle;

public class SnapshotTests
{
    private readonly TestRoom _room = new();

    [Fact]
    public void EmptyRoomSnapshotMatchesExpectedText()
    {
        const string text =
            """{"fIdx":7,"btime":0,"heros":[],"monsters":[],"fts":[],"rts":[],"gts":[],"regions":[],"summons":[],"random":[],"efs":[],"sceneUnitIndexs":[]}""";
        Assert.Equal(text, _room.Scene.TakeSnapshotAsText(7));
        Assert.Equal(Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text))), _room.Scene.GenChecksumDetails(7, false));
    }

    [Fact]
    public void MonsterSnapshotContainsAllFields()
    {
        var monster = _room.CreateMonster(1.5f, 2);
        monster.FreeSkills.AddRange([101, 102]);
        monster.m_UpdateDistList.Add(new FVector3(1, 0, -2));
        monster.m_UpdateDistList.Add(new FVector3(3, 0, 0));
        monster.m_LeftPushDis.Add(new FFactor(5, 10));
        monster.monsterData.config.name = "a\"\u0001\u2028é";
        int id = monster.EntityIndex;
        string attributes = Encoding.UTF8.GetString(monster.Attr.GetSyncData().attrs.Span[..^1]);

        string Expected(string freed) => $$"""
            {"uid":0,"eIdx":{{id}},"name":"a\"\u0001\u2028é","cId":1,"fs":"{{freed}}","pos":"(15000,0,20000)","rot":"(0,900000,0)","scl":"(10000,10000,10000)",
            "hdis":";(1,0,-2);(3,0,0)","lpd":";5:10","_as":"{{monster.GetCurActionStateId()}}","msX":"0:1","msY":"0:1","ch":{{monster.Attr.HP}},"scs":0,
            "_in":-1,"ics":-1,"cfis":-1,"isAiF":false,"isAiEnable":-1,"cf":-1,"joyX":0,"joyY":0,"hpStack":[],"bcd":{"buffList":[]},
            "ad":{"attrs":[{{attributes}}]},"scsi":[],"totalHurt":0,"sceneTag":0}
            """.ReplaceLineEndings("");

        string text = _room.Scene.TakeSnapshotAsText(1);
        Assert.Contains($"\"monsters\":[{Expected("101,102")}]", text);
        Assert.EndsWith($"\"sceneUnitIndexs\":[\"{id}\"]}}", text);
        Assert.Contains($"\"monsters\":[{Expected("")}]", _room.Scene.TakeSnapshotAsText(2));
    }
}
