/*
 * Shows a fixed set of profile rows together with the photo of the logged-in user, which is the
 * one thing loaded here. The photo path is fetched on construction and once more after a
 * successful upload, and both ways end in the signal `userPhoto`. The upload component hands over
 * the image along with a callback that wants to hear the outcome.
 */
import { Component, signal } from '@angular/core';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { type ImageUploadEvent, UploadImgComponent } from '../../framework/upload-img/upload-img.component';
import { messageOf } from '../login-reply';
import { type ProfileRow, ProfileRowsComponent, SAMPLE_PHONE } from '../profile-rows/profile-rows.component';
import { UserService } from '../user.service';

/**
 * Each inner array is one block of rows. Labels have to differ within a block, because
 * ProfileRowsComponent tracks its rows by label.
 */
const GROUPS: ProfileRow[][] = [
  [
    { label: '登录账号', value: '示例账号' },
    { label: '会员编号', value: '000000' },
    { label: '会员昵称', value: '示例昵称' },
    { label: '真实姓名', value: '示例姓名' },
  ],
  [
    { label: 'QQ号码', value: '000000' },
    { label: '性别', value: '保密' },
    { label: '公司', value: '示例公司' },
    { label: '职位', value: '示例职位' },
    { label: 'Email', value: 'name@example.com' },
    { label: '手机号', value: SAMPLE_PHONE, isPhone: true, isBound: true },
  ],
  [
    { label: '公开手机号', value: SAMPLE_PHONE, isPhone: true, isBound: true },
    { label: '拒收短信', value: '否' },
    { label: '供应商', value: '否' },
    { label: '采购商', value: '否' },
  ],
];

/** The user's profile. Only the photo is the user's own. */
@Component({
  selector: 'app-personal-info',
  imports: [PageHeaderComponent, ProfileRowsComponent, TouchClickDirective, UploadImgComponent],
  templateUrl: './personal-info.component.html',
  styleUrl: './personal-info.component.css',
})
export class PersonalInfoComponent extends DetailPageBase {
  protected readonly groups = GROUPS;
  protected readonly userPhoto = signal('');

  constructor() {
    super('personal-info');
    // A constructor can't wait, so the page is built first and the photo follows.
    void this.getUserPhoto();
  }

  private async getUserPhoto(force = false): Promise<void> {
    this.userPhoto.set(await UserService.Instance.getUserPhotoPath(UserService.Instance.LoginUserID, force));
  }

  /**
   * An arrow function, so that `this` stays the page when the function itself is handed on as a
   * value.
   */
  protected readonly startUploadUserPhoto = async ({ fileBlob, callback }: ImageUploadEvent): Promise<void> => {
    const { success, error } = await UserService.Instance.uploadUserPhoto(fileBlob);
    // Told on success and on failure alike, and before the reload, so the uploader needn't wait
    // for the new photo.
    callback(success);
    if (success) {
      ui.toast('上传成功');
      await this.getUserPhoto(true);
    } else {
      ui.alert(messageOf(error) || '上传头像发生未知错误');
    }
  };

  protected onAmendInfo(): void {
    this.appService.addCurPagePathToBackUrl();
    this.navigate(['/edit-personalinfo']);
  }
}
