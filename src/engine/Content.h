// A set of content: a folder, or the same packed into one archive. Its text files named *.index say
// what there is; every other file is there as bytes.
//
//     template UI/Common/Window/pfb_ui_Window_Two: UICommon::UISimpleDialog UICommon::UIDecideDialog
//         YES/ref_BtnText.Text = はい               a field of a part (or of the root: Field = value)
//         Extra: engine::Button                     a further part, or a further component on a part
//         Extra/Icon: engine::Image                 ... inside another one
//         tmpl_Cell/BUY = 買う                      a part of what a field holds as a template: of a list's cells
//         m_Stars_*/On = 達成                       this part of m_Stars_0, m_Stars_1 and so on
//         ref_Target = @Extra                       a reference to a part (@ alone: the root)
//         m_Page = UI/Common/pfb_ui_Page            ... to another template, for a field described with None()
//         m_Pops = DB/Quest/first_pops.tsv          the rows of a table file, for a list of records
//         m_Param = DB/Quest/quests.tsv#1011        ... only those of this key, which stands in the first column
//     template DB/Quest/qst_*: QuestParamPfb        a template for every path of this form
//         m_Param = DB/Quest/quests.tsv#*           ... that has rows: their key is what the star stands for
//         Controller = Character/anm_walk           an asset; several with a bar between them
//         Dark.everywhere = true                    this part covers the screen
//         Lock.covers = @YES @NO                    ... these parts, while it is shown
//         Model.layer = Chara                       by name or number
//         -ref_Badge                                a part that this template lacks
//         ^ref_Title                                this part comes before the others beside it
//         +ref_Rank ランク                          a caption in front of this part, shown while the part is
//     scene Title                                   the parts of a scene stand at its top
//         Canvas: CanvasCtrl
//     scene Prologue: Title                         as that one above, with what follows
//         Canvas/Score: engine::Label
//     sprites UI/Arena/img_num: num_0 num_1         a sheet, in its order; without names a single sprite
//     sprites Character/*                           every path of this form
//     clips Sound/SE/*: 0.5                         sounds with their length in seconds
//     textures UI/Bg/*: 1280 720                    pictures with their width and height
//     material UI/Bg/sky: _Rate=0.5 _Color=1|0|0|1 _Weights=[0.2|0.8] _MainTex=UI/Bg/clouds
//     animator Character/anm_*: idle=2loop die=1.5 roar=2:anm_roar_01   states with seconds and clips
//         die 0.5 0 1 -8 45                         a key: after 0.5 seconds at 0 1 -8, with the z scale 45
//         Player side: in=0.5 out                   a further layer with its states
//
// Paths match whatever their letter case, with or without an extension. What is wrong in a file is
// reported with its line and skipped.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Assets.h"

namespace engine {

class ClassInfo;
struct FieldInfo;

class Content {
public:
    // Null when it cannot be read; errors in it are logged and counted.
    static std::shared_ptr<Content> FromFolder(const std::string& folder);
    bool AddFolder(const std::string& folder);  // false when there is none
    static std::shared_ptr<Content> FromPack(std::string_view bytes, const std::string& name);
    static std::string Pack(const std::string& folder, const std::vector<std::string>& files);  // paths below the folder
    static std::string Pack(const std::vector<std::pair<std::string, std::string>>& files);     // names and bytes

    // All assets under a path, in order: one, or the sprites of a sheet. Made once, then shared.
    const std::vector<std::shared_ptr<Asset>>& Get(std::string_view path);
    std::vector<std::shared_ptr<Asset>> GetAll();  // in the order of the set; patterns have none
    // The same, for what is being made of a set: there first, then among the built-in ones, then in the sets beside it.
    static const std::vector<std::shared_ptr<Asset>>& Find(std::string_view path);
    using Sets = std::vector<std::shared_ptr<Content>>;
    struct Beside {  // for as long as it lives
        explicit Beside(Sets sets);
        ~Beside();
        Beside(const Beside&) = delete;
        Beside& operator=(const Beside&) = delete;

    private:
        Sets m_Before;
    };
    bool Has(std::string_view path) const { return FindEntry(Key(path)) != nullptr; }
    std::vector<std::string> PathsBelow(std::string_view prefix) const;  // in order
    bool Mentions(std::string_view text) const;                          // some part says it
    std::vector<std::string> Scenes() const;                             // in the order in which they were named
    // Puts the objects of a scene into the world.
    bool BuildScene(std::string_view name);

    static std::string Key(std::string_view path);  // lower case, '/' only, no extension
    static std::string LastName(std::string_view path);
    static std::vector<std::string> Words(std::string_view text);  // between blanks
    static int ErrorCount();                                       // since the start of the process

private:
    struct Line {
        std::string text;
        int number;
    };
    struct Entry {
        std::string kind, path, value;
        std::vector<Line> body;
        std::string file;
        int line = 0;
    };
    using Assets = std::vector<std::shared_ptr<Asset>>;

    // ---- The store, and what makes assets of each kind (Content.cpp)
    struct Kind {
        std::string_view name;
        Assets (Content::*make)(const Entry& e) const;  // none for a scene, which is no asset
    };
    static const Kind s_Kinds[];
    static const Kind* FindKind(std::string_view name);  // that an index can name, or none
    void Add(Entry e);
    const Entry* FindEntry(const std::string& key) const;
    bool HasRows(const Entry& e, std::string_view key) const;
    static Entry OfPattern(const Entry& e, std::string_view path);
    Assets Make(const Entry& e, std::string_view path) const;
    Assets MakeSprites(const Entry& e) const;
    Assets MakeClip(const Entry& e) const;
    Assets MakeTexture(const Entry& e) const;
    Assets MakeMaterial(const Entry& e) const;
    Assets MakeAnimator(const Entry& e) const;
    static float Number(const Entry& e, const std::string& text, float otherwise);
    static void Report(const Entry& e, int line, std::string_view what);
    static void Report(std::string_view error);
    struct Making {  // of this set, for as long as it lives: what it names is looked for there first
        explicit Making(Content& set);
        ~Making();
        Making(const Making&) = delete;
        Making& operator=(const Making&) = delete;

    private:
        Content* m_Before;
    };

    // ---- Folders, packs and their indexes (Content_Read.cpp)
    void Read(const std::string& file, std::string bytes);
    void ReadIndex(const std::string& file, std::string_view text);

    // ---- Templates and scenes (Content_Template.cpp)
    Assets MakeTemplate(const Entry& e) const;
    static std::vector<const ClassInfo*> FindClasses(const Entry& e, int line, std::string_view names);
    void Apply(const Entry& e, SceneObject& root) const;
    static std::vector<Line> ForEach(const Line& line, SceneObject& root);
    void ChangeParts(const Entry& e, const Line& line, SceneObject& root) const;
    void SetValue(const Entry& e, const Line& line, SceneObject& root) const;
    bool SetTable(const FieldInfo& field, void* list, const std::string& source) const;

    std::vector<Entry> m_Entries;
    std::map<std::string, size_t, std::less<>> m_ByKey;
    std::vector<size_t> m_Patterns;
    std::map<std::string, std::vector<std::shared_ptr<Asset>>, std::less<>> m_Made;
};

}  // namespace engine
