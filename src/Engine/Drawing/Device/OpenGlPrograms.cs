using System.Text;
using Silk.NET.OpenGL;

namespace Corvel.Engine;

/// <summary>Compiles shaders, each with what a material needs of it, and hands them their values.</summary>
sealed unsafe class OpenGlPrograms(GL gl)
{
    public sealed class Program(uint id)
    {
        public readonly uint Id = id;
        public int Axes;
        public int Origin;
        public int MainPlace;
        public int MainSize;
        public int[] Values = [];
        public int[] Places = [];
        public int[] Sizes = [];
        public Lens Lens;
        public int Last; // its number: a material that is gone must not stay alive here
        public uint LastVersion;
    }

    const string VertexCode = """
        #version 330 core
        layout(location = 0) in vec2 position;
        layout(location = 1) in vec2 uv;
        layout(location = 2) in vec4 color;
        uniform vec4 axes;
        uniform vec2 origin;
        out vec2 v_uv;
        out vec4 v_color;
        #ifdef SPECIAL
        out vec2 v_world;
        out vec2 v_place;
        #endif
        void main() {
            v_uv = uv;
            v_color = color;
        #ifdef SPECIAL
            v_world = position;
            v_place = vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1);
        #endif
            gl_Position = vec4(position.x * axes.xy + position.y * axes.zw + origin, 0.0, 1.0);
        }
        """;

    // light greys lead to the highlight, the middle one is the base, black the outline
    const string Tones = """
        vec3 tone(float g, vec3 base, vec3 high, vec3 line) {
            vec3 h = 0.6 * high + 0.4, l = 0.2 * line + 0.8 * base * vec3(0.66, 0.52, 0.50);
            return g >= 0.5 ? mix(base, h, (g - 0.5) * 2.0) : mix(l, base, g * 2.0);
        }
        #define GREY(p) ((p).r / max((p).a, 0.001))
        #define TONED(greys, tint) (vec4(tone(GREY(greys), (tint).rgb / max((tint).a, 0.001), vec3(1.0), vec3(0.0)), 1.0) * (greys).a * (tint).a)

        """;

    readonly Dictionary<int, Program> programs = [];
    Program? used;

    public Program Use(Material material, in Lens lens)
    {
        int key = material.Program;
        int missing = 0;
        var needed = material.Shader.Properties;
        for (int i = 0, bit = 0; i < needed.Length; i++)
            if (needed[i].Kind == PropertyKind.Texture)
            {
                if (material.GetTexture(needed[i].Id) is null)
                    missing |= 1 << bit;
                bit++;
            }
        key |= missing << 20;
        if (!programs.TryGetValue(key, out var program))
        {
            double begun = Costs.Begin();
            programs[key] = program = Compile(material.Shader, (Shaders.Features)(material.Program & 3), missing);
            Costs.End(begun, material.Shader);
        }
        if (!ReferenceEquals(used, program))
        {
            gl.UseProgram((used = program).Id);
            Graphics.Now.ProgramChanges++;
        }
        if (program.Lens == lens)
            return program;
        program.Lens = lens;
        gl.Uniform4(program.Axes, lens.XX, lens.XY, lens.YX, lens.YY);
        gl.Uniform2(program.Origin, lens.X, lens.Y);
        return program;
    }

    public void SetValues(Program program, Material material)
    {
        if (program.Last == material.Id && program.LastVersion == material.Version)
            return;
        program.Last = material.Id;
        program.LastVersion = material.Version;
        if (program.MainPlace >= 0)
            gl.Uniform4(program.MainPlace, material.MainScale.X, material.MainScale.Y, material.MainOffset.X, material.MainOffset.Y);
        if (program.MainSize >= 0)
            SetSize(program.MainSize, material.MainTexture);
        var properties = material.Shader.Properties;
        for (int i = 0; i < properties.Length; i++)
        {
            var v = material.GetVector(properties[i].Id);
            switch (properties[i].Kind)
            {
                case PropertyKind.Texture:
                    if (program.Places[i] >= 0)
                        gl.Uniform4(program.Places[i], v.X, v.Y, v.Z, v.W);
                    if (program.Sizes[i] >= 0)
                        SetSize(program.Sizes[i], material.GetTexture(properties[i].Id));
                    break;
                case PropertyKind.Matrix:
                    var m = material.GetMatrix(properties[i].Id);
                    gl.UniformMatrix4(program.Values[i], 1, false, (float*)&m);
                    break;
                case PropertyKind.Float:
                    gl.Uniform1(program.Values[i], v.X);
                    break;
                case PropertyKind.Color:
                    gl.Uniform4(program.Values[i], Numbers.Clamp01(v.X), Numbers.Clamp01(v.Y), Numbers.Clamp01(v.Z), Numbers.Clamp01(v.W));
                    break;
                default:
                    gl.Uniform4(program.Values[i], v.X, v.Y, v.Z, v.W);
                    break;
            }
        }
    }

    /// <summary>In units of the world, whatever the density; none is 0.</summary>
    void SetSize(int place, Texture? texture) => gl.Uniform2(place, (float)(texture?.Width ?? 0), texture?.Height ?? 0);

    Program Compile(Shader shader, Shaders.Features features, int missing)
    {
        bool isSpecial = shader.Code.Length > 0;
        uint id = gl.CreateProgram();
        uint vertex = Compile(
            ShaderType.VertexShader,
            isSpecial ? VertexCode.Replace("core\n", "core\n#define SPECIAL\n") : VertexCode,
            shader
        );
        uint fragment = Compile(ShaderType.FragmentShader, FragmentCode(shader, features, isSpecial, missing), shader);
        gl.AttachShader(id, vertex);
        gl.AttachShader(id, fragment);
        gl.LinkProgram(id);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
            Log.Error($"The shader '{shader.Name}' does not link: {gl.GetProgramInfoLog(id)}");
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        gl.UseProgram(id);
        used = null;
        int unit = 0;
        gl.Uniform1(gl.GetUniformLocation(id, "_MainTex"), unit++);
        foreach (var p in shader.Properties)
            if (p.Kind == PropertyKind.Texture)
                gl.Uniform1(gl.GetUniformLocation(id, p.Name), unit++);
        int[] Find(string ending) => Array.ConvertAll(shader.Properties, p => gl.GetUniformLocation(id, p.Name + ending));
        return new Program(id)
        {
            Axes = gl.GetUniformLocation(id, "axes"),
            Origin = gl.GetUniformLocation(id, "origin"),
            MainPlace = gl.GetUniformLocation(id, "_MainTex_ST"),
            MainSize = gl.GetUniformLocation(id, "_MainTex_Size"),
            Values = Find(""),
            Places = Find("_ST"),
            Sizes = Find("_Size"),
        };
    }

    static string FragmentCode(Shader shader, Shaders.Features features, bool isSpecial, int missing)
    {
        var code = new StringBuilder("#version 330 core\nin vec2 v_uv;\nin vec4 v_color;\nuniform sampler2D _MainTex;\nout vec4 result;\n");
        if (isSpecial)
            code.Append(
                "in vec2 v_world;\nin vec2 v_place;\nuniform vec4 _MainTex_ST;\nuniform vec2 _MainTex_Size;\n#define LAYER(x) texture(x, v_place * x##_ST.xy + x##_ST.zw)\n"
            );
        if ((features & Shaders.Features.SourceGreys) != 0)
            code.Append("#define SOURCE_GREYS\n");
        foreach (var p in shader.Properties)
        {
            string type = p.Kind switch
            {
                PropertyKind.Texture => "sampler2D",
                PropertyKind.Float => "float",
                PropertyKind.Matrix => "mat4",
                _ => "vec4",
            };
            code.Append($"uniform {type} {p.Name};\n");
            if (p.Kind == PropertyKind.Texture)
                code.Append($"uniform vec4 {p.Name}_ST;\nuniform vec2 {p.Name}_Size;\n");
        }
        code.Append("vec4 OVER(vec4 above, vec4 below) { return above + below * (1.0 - above.a); }\n")
            .Append(Tones)
            .Append("void main() {\nvec4 t = texture(_MainTex, v_uv);\n");
        if ((features & Shaders.Features.Greys) == 0)
            code.Append("vec4 c = t * v_color;\n#define RECOLOR(tint) c.rgb *= (tint)\n");
        else if (shader.HasThreeColors)
        {
            string name = shader.Has("_BaseColor") ? "_" : "_Grayscale";
            code.Append(
                $"vec4 c = vec4(tone(GREY(t), {name}BaseColor.rgb, {name}HighlightColor.rgb, {name}OutlineColor.rgb), 1.0) * t.a * v_color;\n#define RECOLOR(tint)\n"
            );
        }
        else
            code.Append("vec4 c = TONED(t, v_color);\n#define RECOLOR(tint) c = TONED(t, vec4((tint) * v_color.a, v_color.a))\n");
        string own = shader.Code;
        int bit = 0;
        foreach (var p in shader.Properties)
            if (p.Kind == PropertyKind.Texture && (missing >> bit++ & 1) != 0)
                own = own.Replace($"LAYER({p.Name})", p.IsClearWhenUnset ? "vec4(0.0)" : "vec4(1.0)");
        return code.Append(own).Append("\nresult = c;\n}\n").ToString();
    }

    uint Compile(ShaderType type, string code, Shader shader)
    {
        uint id = gl.CreateShader(type);
        gl.ShaderSource(id, code);
        gl.CompileShader(id);
        if (gl.GetShader(id, ShaderParameterName.CompileStatus) == 0)
            Log.Error($"The shader '{shader.Name}' does not compile: {gl.GetShaderInfoLog(id)}");
        return id;
    }
}
