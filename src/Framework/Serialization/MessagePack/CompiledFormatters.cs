using System.Reflection;
using System.Runtime.Loader;
using MessagePack;

namespace Corvel.Serialization.MessagePack;

/// <summary>
/// The code module that the build makes from this assembly's data contracts. It refers to this assembly, so it can only be loaded
/// at run time. Without it the library makes the same formatters, slower, when they are first used.
/// </summary>
static class CompiledFormatters
{
    const string ModuleName = "Corvel.Serialization.MessagePack.AOT";
    static readonly Assembly? s_module = Load();

    public static IFormatterResolver? Resolver(string name) =>
        (IFormatterResolver?)s_module?.GetType($"{ModuleName}.{name}", true)!.GetField("Instance")!.GetValue(null);

    static Assembly? Load()
    {
        string file = Path.Combine(AppContext.BaseDirectory, ModuleName + ".dll");
        if (File.Exists(file))
            return AssemblyLoadContext.Default.LoadFromAssemblyPath(file);
        Log.Warning($"{ModuleName} is missing beside the program.");
        return null;
    }
}
