using Frameward.ScriptReference;

if (args is not [var file])
{
    Console.Error.WriteLine("usage: ScriptReference FILE");
    return 2;
}
string home = Directory.CreateTempSubdirectory("reference").FullName;
try
{
    Application.SetPaths(home, home);
    File.WriteAllText(file, Path.GetExtension(file) == ".md" ? ContentReferenceGenerator.Generate() : LuaDefinitionGenerator.Generate());
}
finally
{
    Directory.Delete(home, recursive: true);
}
return 0;
