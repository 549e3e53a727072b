using Frameward.ScriptReference;

if (args is not [var file])
{
    Console.Error.WriteLine("usage: ScriptReference FILE");
    return 2;
}
string home = Directory.CreateTempSubdirectory("reference").FullName;
try
{
    Application.SetFolders(home, home);
    File.WriteAllText(file, Path.GetExtension(file) == ".md" ? ContentNamesPage.Write() : LuaReference.Write());
}
finally
{
    Directory.Delete(home, recursive: true);
}
return 0;
